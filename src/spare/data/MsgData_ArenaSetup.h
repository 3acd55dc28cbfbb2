#pragma once
#include "base/Fields.h"

#include <string>

// Where a match takes place, as devices could tell it to each other.
struct MsgData_ArenaSetup {
    std::string MapId;
    std::string EnvId;

    using Fields = FieldsOf<&MsgData_ArenaSetup::MapId, &MsgData_ArenaSetup::EnvId>;
};
