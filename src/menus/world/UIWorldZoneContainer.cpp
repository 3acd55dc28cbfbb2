#include "menus/world/UIWorldZoneContainer.h"

#include "data/QvDataLibrary.h"
#include "encounters/WayIntoZone.h"
#include "engine/container/Container.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/ScrollArea.h"
#include "look/Build.h"
#include "menus/items/ClearPlace.h"
#include "menus/world/UIWorldZone.h"
#include "menus/world/ZoneBattle.h"
#include "profile/LocalProfile.h"
#include "schema/design_generated.h"

#include <algorithm>

namespace
{
constexpr int LevelsAround = 5; // the player's

// Wins around a boss unlock him, however easy they have become.
bool IsNeededForABoss(const Data::WorldZoneData& zone, const LocalProfile& profile, const Data::QvDataLibrary& library)
{
    return std::ranges::any_of(library.WorldZones.AllPairs(), [&](const auto& pair) {
        const Data::WorldZoneData& boss = *pair.second;
        return boss.Enabled() && boss.Type() == Data::WorldZoneType::Boss &&
               Data::Text(boss.CavernId()) == Data::Text(zone.CavernId()) &&
               !WayIntoZone::Find(boss, profile, library).IsOpen;
    });
}

bool IsListed(const Data::WorldZoneData& zone, const LocalProfile& profile, const Data::QvDataLibrary& library)
{
    if (!zone.Enabled() || !profile.HasUnlockedWorldCavern(Data::Text(zone.CavernId())))
        return false;
    if (zone.OneTime() && profile.NumberOfWonZoneCount(Data::Text(zone.ZoneId())) > 0)
        return false;
    if (zone.Type() == Data::WorldZoneType::Boss)
        return true;
    const int level = profile.PlayerLevel();
    if (zone.MinLevel() > level + LevelsAround)
        return false;
    return zone.MaxLevel() >= level - LevelsAround || IsNeededForABoss(zone, profile, library);
}
} // namespace

std::vector<Data::Record<Data::WorldZoneData>> UIWorldZoneContainer::ZonesFor(const LocalProfile& profile,
                                                                              const Data::QvDataLibrary& library)
{
    std::vector<Data::Record<Data::WorldZoneData>> zones;
    for (const auto& [id, zone] : library.WorldZones.AllPairs())
        if (IsListed(*zone, profile, library))
            zones.push_back(zone);
    const auto place = [](const Data::WorldZoneData& zone) {
        return std::tuple(zone.Type(), zone.MinLevel(), Data::Text(zone.ZoneId()));
    };
    std::ranges::sort(zones, [&place](const auto& one, const auto& other) {
        const std::string cavern = Data::Text(one->CavernId()), otherCavern = Data::Text(other->CavernId());
        return cavern == otherCavern ? place(*one) < place(*other) : cavern > otherCavern;
    });
    return zones;
}

void UIWorldZoneContainer::Fill()
{
    ClearPlace(*ZoneContainer);
    for (auto& zone : ZonesFor(_services->Get<ILocalProfile>(), _services->Get<Data::QvDataLibrary>()))
        AddUIWorldZone(*ZoneContainer, zone, [this](const UIWorldZone& pressed) {
            ChooseTeamForZone(Object(), pressed.Zone, pressed.EncounterSetup);
        });
}

UIWorldZoneContainer& AddUIWorldZoneContainer(SceneObject& place)
{
    ScrollArea& area = AddScrollArea(place, "Zones", true);
    area.Rect().Fill();
    auto& row = *area.Content->Get<RowLayout>();
    row.Spacing = 18;
    row.Padding = {.Left = 10, .Top = 10};
    row.Align = Anchor::UpperLeft;
    return area.Object().AddWith<UIWorldZoneContainer>(
        [&area](UIWorldZoneContainer& made) { made.ZoneContainer = area.Content; });
}
