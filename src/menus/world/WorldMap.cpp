#include "menus/world/WorldMap.h"

#include "data/QvDataLibrary.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/UIWindow.h"
#include "menus/home/PlaceInTheMiddle.h"
#include "menus/world/UIWorldCavern.h"
#include "menus/world/UIWorldZoneContainer.h"
#include "reactive/ReactiveProperty.h"
#include "schema/design_generated.h"

namespace
{
constexpr float MapHeight = 588;

// The easier ones first.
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
} // namespace

void AddWorldMap(SceneObject& place)
{
    SceneObject& map = place.AddChild("Map");
    PlaceInTheMiddle(*map.Rect(), MapHeight);
    SceneObject& below = map.AddChild("ZoneList");
    below.Rect()->Fill(0, 0, 0, UIWorldCavern::Size.Y + Look::Gap);
    UIWorldZoneContainer& zones = AddUIWorldZoneContainer(below);

    ScrollArea& area = AddScrollArea(map, "Caverns", true);
    area.Rect().SetAnchors({0, 1}, {1, 1}).SetPivot(Anchor::Upper).SetAnchoredPosition({});
    area.Rect().SetSizeDelta({0, UIWorldCavern::Size.Y});
    area.Content->Get<RowLayout>()->Padding = {.Left = 10};
    for (const auto& cavern : CavernsInOrder(place.Services().Get<Data::QvDataLibrary>()))
        AddUIWorldCavern(*area.Content, cavern).OnUnlocked.Subscribe([&zones] { zones.Fill(); });
}

void ShowCavernUnlocked(const SceneObject& near, const std::string& cavernId)
{
    Container& services = near.Services();
    const auto cavern = services.Get<Data::QvDataLibrary>().WorldCaverns.TryGet(cavernId);
    UIWindow& window = OpenWindow(near, "CavernUnlocked", "A new cavern", {720, 340});
    SceneObject& object = window.Object();
    const std::string name = cavern ? Data::Text(cavern->CavernName()) : cavernId;
    AddWords(object, "Words", "You have unlocked the " + name + "!", 28).Rect().Fill(40, 40, 130, 60);
    AddButton(object, "Go", Plate::Green, {"Go", "Pictures/hud/flag"},
              [&window, &tab = services.Get<ReactiveProperty<MainMenuTab>>()] {
                  auto& chosen = tab; // the button ends with the window
                  window.Dismiss();
                  chosen.Set(MainMenuTab::WorldMap);
              })
        .Rect()
        .Place(Anchor::Lower, {0, 28}, {300, 92});
}
