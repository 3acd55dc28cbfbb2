#include "encounters/NextStep.h"

#include "encounters/CampaignProgress.h"
#include "schema/design_generated.h"

#include <algorithm>
#include <limits>

namespace
{
constexpr int TooHard = 2; // levels above the player's

// None as well while its island can't be entered.
Data::Record<Data::LevelSetupData> FindStage(ILocalProfile& profile, const Data::QvDataLibrary& library)
{
    for (const auto& level : CampaignLevels(library)) {
        const std::string id = Data::Text(level->LevelId());
        if (profile.HasCompletedNodeId(id))
            continue;
        const auto island = FindIsland(id, library);
        const bool isOpen = CampaignProgress::OfIsland(*island, profile) != ProgressionState::Locked;
        return isOpen || CampaignProgress::IsDue(*island, profile, library) ? level : nullptr;
    }
    return nullptr;
}

// Its first zone or story that isn't done, or nothing.
std::string FindStepIn(const Data::WorldCavernData& cavern, ILocalProfile& profile)
{
    for (const auto* step : Data::Each(cavern.ZoneIds()))
        if (!profile.HasCompletedNodeId(step->str()))
            return step->str();
    return "";
}

NextStep FindInCaverns(ILocalProfile& profile, const Data::QvDataLibrary& library)
{
    const std::string& here = profile.CurrentCavernId().Value();
    if (const auto cavern = library.WorldCaverns.TryGet(here))
        if (const std::string step = FindStepIn(*cavern, profile); !step.empty())
            return {library.WorldZones.TryGet(step) ? NextStep::Kind::Zone : NextStep::Kind::Story, step};
    for (const auto& cavern : CavernsInOrder(library)) {
        const std::string id = Data::Text(cavern->CavernId());
        if (id != here && profile.HasUnlockedWorldCavern(id) && !FindStepIn(*cavern, profile).empty())
            return {NextStep::Kind::Cavern, id};
    }
    return {};
}
} // namespace

NextStep NextStep::Find(ILocalProfile& profile, const Data::QvDataLibrary& library)
{
    const auto stage = FindStage(profile, library);
    if (stage && stage->AiLevel() < profile.PlayerLevel() + TooHard)
        return {Kind::Stage, Data::Text(stage->LevelId())};
    NextStep other = FindInCaverns(profile, library);
    if (stage && other.What == Kind::Nothing)
        return {Kind::Stage, Data::Text(stage->LevelId())};
    return other;
}

std::vector<Data::Record<Data::WorldCavernData>> CavernsInOrder(const Data::QvDataLibrary& library)
{
    auto caverns = library.WorldCaverns.AllDataValues();
    std::ranges::sort(caverns, {}, [&library](const auto& cavern) {
        int least = std::numeric_limits<int>::max();
        for (const auto* id : Data::Each(cavern->ZoneIds()))
            if (const auto zone = library.WorldZones.TryGet(id->str()))
                least = std::min(least, zone->MinLevel());
        return least;
    });
    return caverns;
}
