#pragma once
#include "schema/save_forms.h"

// The save in a file's bytes, or none when they are damaged or foreign. Nobody has to doubt what comes out: kinds are
// known, and numbers lie where the game can reckon with them.
std::optional<Data::LocalSaveDataT> ReadSave(Data::Bytes bytes);
