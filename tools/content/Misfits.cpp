#include "Misfits.h"

#include "base/Text.h"
#include "data/json/RecordMatches.h"

#include <algorithm>
#include <set>

namespace
{
using Mistakes = std::vector<std::string>;

void FindMissing(const AssetsTogether& assets, Mistakes& mistakes)
{
    std::set<std::string> told; // once for each file, however often it names what is missing
    for (const auto& [source, needed] : assets.Needs) {
        if (assets.Listed.Find(needed.Address) || assets.Listed.Find(needed.Instead) ||
            !told.insert(source + needed.Address).second)
            continue;
        const std::string missing = assets.FileOf(needed.Address);
        if (needed.Where.empty())
            mistakes.push_back(Format("{0} needs {1}, which is not there", source, missing));
        else
            mistakes.push_back(Format("{0}: {1} names {2}, but there is no {3}", source, needed.Where,
                                      needed.Address.substr(needed.Address.rfind('/') + 1), missing));
    }
}

// Whose pictures or sounds a folder holds.
struct Owner {
    std::string_view Folder;
    const char* Records;
    std::vector<std::string_view> Ends; // that may follow the name of the record
};
const Owner Owners[] = {
    {"SlugIcons/",
     "SlugAgents/",
     {"", "player", "team", "attack", "attack_player", "attack_team", "back", "back_player", "back_team"}},
    {"Pictures/slug_towers/", "SlugAgents/", {"", "player", "team"}},
    {"Icons/Gorvalds/",
     "Gorvalds/",
     {"", "player", "team", "cast", "cast_player", "cast_team", "beaten", "beaten_player", "beaten_team"}},
    {"Voices/", "Gorvalds/", {"greets", "moves", "casts", "hurts", "wins", "loses"}},
    {"Icons/Abilities/", "GorvaldAbilities/", {""}},
    {"DefenseTowers/Icon/", "DefenseTowers/", {"", "player", "team"}},
    {"Pictures/status/", "StatusEffects/", {""}},
    {"Sounds/slug_", "SlugAgents/slug_", {"spawns", "dies"}}};

// What follows the address of a record, as "dies" in "slug_mender_dies2"; none: there is no such record.
std::optional<std::string> EndBehindRecord(const Catalogue& listed, const std::string& address)
{
    std::size_t length = address.size();
    while (!listed.Find(address.substr(0, length))) {
        length = length > 0 ? address.rfind('_', length - 1) : std::string::npos;
        if (length == std::string::npos)
            return std::nullopt;
    }
    const std::string end = address.substr(std::min(length + 1, address.size()));
    return end.substr(0, end.find_last_not_of("0123456789") + 1);
}

// Many pictures and sounds may be missing. One that is there belongs to somebody, or its name is misspelt.
void FindWithoutOwner(const AssetsTogether& assets, Mistakes& mistakes)
{
    for (const Catalogue::Entry& entry : assets.Listed.Entries())
        for (const auto& [folder, records, ends] : Owners) {
            if (!entry.Address.starts_with(folder) || entry.Address == "Sounds/slug_dies") // when one has no own
                continue;
            const std::string file = (assets.Sources / entry.File).string();
            const auto end = EndBehindRecord(assets.Listed, records + entry.Address.substr(folder.size()));
            if (!end)
                mistakes.push_back(
                    Format("{0} belongs to nothing in {1}: is its name right?", file,
                           std::filesystem::path(assets.FileOf(records + std::string("x"))).parent_path().string()));
            else if (std::ranges::find(ends, *end) == ends.end())
                mistakes.push_back(Format("{0} would never be used: the game knows no \"_{1}\" here", file, *end));
        }
}

// Both are written into the profile under their names: telling the story would win the battle.
void FindStoriesCalledLikeBattles(const AssetsTogether& assets, Mistakes& mistakes)
{
    for (const Catalogue::Entry* story : assets.Listed.Labelled("Stories"))
        if (assets.Listed.Find("Levels/" + story->Name()) || assets.Listed.Find("WorldZones/" + story->Name()))
            mistakes.push_back((assets.Sources / story->File).string() +
                               ": no story can be called like a level or a zone");
}
} // namespace

std::vector<std::string> FindMisfits(const AssetsTogether& assets)
{
    Mistakes mistakes;
    FindMissing(assets, mistakes);
    FindWithoutOwner(assets, mistakes);
    FindStoriesCalledLikeBattles(assets, mistakes);
    for (const Data::Mismatch& mismatch : Data::FindMismatches(assets.RecordsAndMaps))
        mistakes.push_back(assets.FileOf(mismatch.Address) + ": " + mismatch.Why);
    return mistakes;
}
