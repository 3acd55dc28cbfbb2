#include "encounters/CampaignProgress.h"

#include "base/LetterCase.h"
#include "base/Text.h"
#include "schema/design_generated.h"

std::vector<Data::Record<Data::LevelSetupData>> CampaignLevels(const Data::QvDataLibrary& library)
{
    std::vector<Data::Record<Data::LevelSetupData>> levels;
    for (const auto& realm : library.Realms.AllDataValues())
        for (const auto* islandId : Data::Each(realm->IslandIds()))
            if (const auto island = library.Islands.TryGet(Data::Text(islandId)))
                for (const auto* levelId : Data::Each(island->LevelIds()))
                    if (const auto level = library.Levels.TryGet(Data::Text(levelId)))
                        levels.push_back(level);
    return levels;
}

Data::Record<Data::IslandData> FindIsland(const std::string& levelId, const Data::QvDataLibrary& library)
{
    for (const auto& [id, island] : library.Islands.AllPairs())
        for (const auto* islandLevel : Data::Each(island->LevelIds()))
            if (Data::Text(islandLevel) == levelId)
                return island;
    return nullptr;
}

std::vector<std::string> CampaignProgress::LevelsOf(const Data::IslandData& island)
{
    std::vector<std::string> levels;
    for (const auto* id : Data::Each(island.LevelIds()))
        levels.push_back(Data::Text(id));
    return levels;
}

std::optional<int> CampaignProgress::PlaceOf(std::string_view levelId, const Data::IslandData& island)
{
    const std::vector<std::string> levels = LevelsOf(island);
    const auto place =
        std::ranges::find_if(levels, [&](const std::string& level) { return EqualsIgnoringCase(level, levelId); });
    return place == levels.end() ? std::nullopt : std::optional(static_cast<int>(place - levels.begin()));
}

std::string CampaignProgress::DifficultyOf(const Data::IslandData& island, const Data::QvDataLibrary& library)
{
    std::optional<int> least;
    int most = 0;
    for (const std::string& id : LevelsOf(island))
        if (const auto level = library.Levels.TryGet(id)) {
            least = std::min(least.value_or(level->AiLevel()), level->AiLevel());
            most = std::max(most, level->AiLevel());
        }
    if (!least)
        return "";
    return *least == most ? Format("Lvl {0}", most) : Format("Lvl {0}-{1}", *least, most);
}

ProgressionState CampaignProgress::OfLevel(const std::string& levelId, const Data::IslandData& island,
                                           ILocalProfile& profile)
{
    if (profile.HasCompletedNodeId(levelId))
        return ProgressionState::Completed;
    const auto place = PlaceOf(levelId, island);
    const bool isOpen =
        place && (*place == 0 || profile.HasCompletedNodeId(LevelsOf(island)[static_cast<std::size_t>(*place - 1)]));
    return isOpen ? ProgressionState::Unlocked : ProgressionState::Locked;
}

bool CampaignProgress::IsNext(const std::string& levelId, const Data::IslandData& island, ILocalProfile& profile)
{
    return profile.HasUnlockedIsland(Data::Text(island.IslandId())) &&
           OfLevel(levelId, island, profile) == ProgressionState::Unlocked;
}

ProgressionState CampaignProgress::OfIsland(const Data::IslandData& island, ILocalProfile& profile)
{
    if (!profile.HasUnlockedIsland(Data::Text(island.IslandId())))
        return ProgressionState::Locked;
    const bool isDone = std::ranges::all_of(
        LevelsOf(island), [&profile](const std::string& level) { return profile.HasCompletedNodeId(level); });
    return isDone ? ProgressionState::Completed : ProgressionState::Unlocked;
}

std::string CampaignProgress::WhatOpens(const Data::IslandData& island, const Data::QvDataLibrary& library)
{
    std::string names;
    for (const auto* id : Data::Each(island.RequiredIslands()))
        if (const auto required = library.Islands.TryGet(Data::Text(id)))
            names += (names.empty() ? " " : ", ") + Data::Text(required->IslandName());
    return "Complete" + names;
}

// A required island that the game no longer has counts as done.
bool CampaignProgress::IsDue(const Data::IslandData& island, ILocalProfile& profile, const Data::QvDataLibrary& library)
{
    if (OfIsland(island, profile) != ProgressionState::Locked)
        return false;
    return std::ranges::all_of(Data::Each(island.RequiredIslands()), [&](const auto* id) {
        const auto required = library.Islands.TryGet(Data::Text(id));
        return !required || OfIsland(*required, profile) == ProgressionState::Completed;
    });
}

Data::Record<Data::IslandData> CampaignProgress::FindNextIsland(ILocalProfile& profile,
                                                                const Data::QvDataLibrary& library)
{
    for (const auto& [id, island] : library.Islands.AllPairs())
        if (OfIsland(*island, profile) == ProgressionState::Unlocked || IsDue(*island, profile, library))
            return island;
    return nullptr;
}
