#pragma once
#include "data/Record.h"

#include <string>
#include <vector>

class Assets;
namespace Data
{
struct ArenaEnvironmentData;
}

// How a place can look. Each environment has its ground, its props and the colour of the land around it.
//     for (const std::string& id : library.ArenaEnvironments.Keys())
//         dropdown.Options.push_back(Data::Text(library.ArenaEnvironments.TryGet(id)->Name()));
class ArenaEnvironments
{
public:
    explicit ArenaEnvironments(Assets& assets);

    const std::vector<std::string>& Keys() const { return _keys; }              // "env_meadow", …
    Data::Record<Data::ArenaEnvironmentData> TryGet(std::string_view id) const; // or none; capitals don't matter
    Data::Record<Data::ArenaEnvironmentData> Get(std::string_view id) const;    // the first one, and a line in the log

private:
    std::vector<std::string> _keys;
    std::vector<Data::Record<Data::ArenaEnvironmentData>> _records; // in the same order
};
