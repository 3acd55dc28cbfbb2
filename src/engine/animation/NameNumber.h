#pragma once
#include <string_view>

// A number that stands for a name as a key: the same one for the same name as long as the game runs, and never for
// another name.
int NameNumber(std::string_view name);
