#include "hosting/Tally.h"

#include "base/Text.h"

std::string Tally::Take(std::size_t matches)
{
    if (_players.empty() && _refusals.empty() && matches == 0)
        return {};
    std::string line = Format("Last minute: {0} players, {1} matches.", _players.size(), matches);
    for (const auto& [why, count] : _refusals)
        line += Format(" {0} times: {1}", count, why);
    _players.clear();
    _refusals.clear();
    return line;
}
