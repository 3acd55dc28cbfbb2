#pragma once
#include <string>

namespace Data
{
// What an island is called where one sets out to it: an object of the place at home, and its picture.
inline std::string IsletOf(const std::string& islandId)
{
    return "islet_" + islandId.substr(islandId.find('_') + 1);
}
} // namespace Data
