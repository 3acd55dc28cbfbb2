#include "menus/world/UIWorldZone.h"
#include "menus/home/Currencies.h"

#include "base/Log.h"
#include "base/Text.h"
#include "cards/deals/DealWindow.h"
#include "encounters/WayIntoZone.h"
#include "encounters/WorldZoneEncounterGenerator.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "menus/items/ClearPlace.h"
#include "menus/shops/UIShopOffer.h"
#include "schema/design_generated.h"

#include <algorithm>

namespace
{
constexpr Vector2 PictureSize{272, 124};
constexpr float SlugSize = 54;
constexpr Color TooHard = Color::Hex(0xff8a7a), Easy = Color::Hex(0xa79db8);
constexpr Color Undiscovered{0, 0, 0};

bool IsBoss(const Data::WorldZoneData& zone)
{
    return zone.Type() == Data::WorldZoneType::Boss;
}

Color GroundOf(const Data::WorldZoneData& zone)
{
    const std::string ground = Data::Text(zone.BackgroundUI());
    return Color::Hex(ground == "fire" ? 0xb39484 : ground == "ice" ? 0xdce8ec : 0xa3bd78);
}

std::string LevelsOf(const Data::WorldZoneData& zone, int encounterLevel)
{
    if (IsBoss(zone))
        return std::to_string(encounterLevel);
    return zone.MinLevel() == zone.MaxLevel() ? std::to_string(zone.MinLevel())
                                              : Format("{0} - {1}", zone.MinLevel(), zone.MaxLevel());
}

void AddPlace(SceneObject& tile, const Data::WorldZoneData& zone, int encounterLevel)
{
    Image& ground = AddPicture(tile, "Ground", PicturePtr(), {});
    ground.KeepsAspect = false;
    ground.Tint = GroundOf(zone);
    ground.Radius = 16;
    ground.Rect().Place(Anchor::Upper, {0, -14}, PictureSize);
    const auto picture = tile.Services().Get<Assets>().Get<Picture>("Pictures/places/" + Data::Text(zone.ZoneId()));
    AddPicture(ground.Object(), "Picture", picture, {132, 132}).Rect().Place(Anchor::Lower, {0, -4}, {132, 132});

    SceneObject& levels = AddPanel(tile, "Levels", {}, Sheet::Dark);
    levels.Rect()->Place(Anchor::UpperLeft, {-8, 8}, {104, 56});
    const int playerLevel = tile.Services().Get<ILocalProfile>().PlayerLevel();
    AddWords(levels, "Words", LevelsOf(zone, encounterLevel), Look::TextSize,
             ColorOfLevels(playerLevel, zone.MinLevel(), zone.MaxLevel()))
        .Rect()
        .Fill(10, 10, 8, 4);
    if (IsBoss(zone))
        AddPicture(tile, "Boss", "Pictures/hud/skull", {}).Rect().Place(Anchor::UpperRight, {6, 6}, {56, 56});
}

void AddNames(SceneObject& tile, const Data::WorldZoneData& zone)
{
    const auto cavern = tile.Services().Get<Data::QvDataLibrary>().WorldCaverns.TryGet(Data::Text(zone.CavernId()));
    AddWords(tile, "Name", Data::Text(zone.ZoneName()), 26).Rect().Place(Anchor::Upper, {0, -140}, {268, 34});
    AddWords(tile, "Cavern", cavern ? Data::Text(cavern->CavernName()) : Data::Text(zone.CavernId()), Look::SmallSize,
             Look::QuietInk)
        .Rect()
        .Place(Anchor::Upper, {0, -172}, {268, 26});
}

// Those that the player has never owned are shadows.
void AddNativeSlugs(SceneObject& tile, const Data::WorldZoneData& zone)
{
    const SceneObject& near = tile;
    const Color red = near.Services().Get<GameAssetsScriptable>().TeamColors.GenericAwayTeamColors.ColorTexture;
    const auto& owned = near.Services().Get<ILocalProfile>().Inventory.AllSlugs();
    SceneObject& row = AddRow(tile, "Slugs", 8);
    row.Rect()->SetAnchor(Anchor::Upper).SetAnchoredPosition({0, -230});
    for (const auto* idText : Data::Each(zone.SlugIds())) {
        const std::string id = Data::Text(idText);
        const PicturePtr picture = near.Services().Get<ArenaAssetLibrary>().SlugIcons.TryGet(id, red);
        if (!picture) {
            Log::Warning("Couldn't find icon for slug: " + id + " in world zone: " + Data::Text(zone.ZoneId()));
            continue;
        }
        Image& slug = AddPicture(row, id, picture, {SlugSize, SlugSize});
        if (std::ranges::none_of(owned, [&id](const auto& item) { return item->ResourceId == id; })) {
            slug.Tint = Undiscovered;
            AddWords(slug.Object(), "Question", "?", 28, Look::Paper).Rect().Fill();
        }
    }
}
} // namespace

Color ColorOfLevels(int playerLevel, int minLevel, int maxLevel)
{
    if (playerLevel + 2 < minLevel)
        return TooHard;
    if (playerLevel < minLevel)
        return Look::Gold;
    return playerLevel > maxLevel ? Easy : Look::Paper;
}

void UIWorldZone::Inject(Container& services)
{
    _services = &services;
    ShowState();
}

void UIWorldZone::ShowState()
{
    ClearPlace(*Foot);
    const WayIntoZone way =
        WayIntoZone::Find(*Zone, _services->Get<ILocalProfile>(), _services->Get<Data::QvDataLibrary>());
    if (!way.IsOpen) {
        AddPrice(way);
        return;
    }
    Button& fight =
        AddButton(*Foot, "Fight", Plate::Blue, {"Fight", "Pictures/hud/stat_attack"}, [this] { OnPressed(*this); });
    fight.Rect().Fill();
}

// A boss waits until enough battles were won around him, any other zone for coins alone.
void UIWorldZone::AddPrice(const WayIntoZone& way)
{
    const bool showsWins = IsBoss(*Zone);
    Button& unlock = AddButton(*Foot, "Unlock", Plate::Yellow,
                               {showsWins ? Format("{0}/{1} wins", std::min(way.Wins, way.WinsNeeded), way.WinsNeeded)
                                          : std::to_string(way.Price),
                                showsWins ? "Pictures/hud/lock" : "Pictures/hud/coin"},
                               [this] { AskToUnlock(); });
    unlock.Rect().Fill();
    if (!way.CanBeBought()) {
        unlock.SetInteractable(false);
        return;
    }
    unlock.Object().AddWith<UIPurchaseButton>([&](UIPurchaseButton& price) {
        price.Price = {CurrencyType::Basic, way.Price};
        price.Button = &unlock;
        price.Cost = unlock.Content->GetBelow<Text>(true);
    });
}

void UIWorldZone::AskToUnlock()
{
    auto& profile = _services->Get<ProfileInterface>();
    DealWindow& window = ShowDealWindow(
        Object(),
        {"Open the way",
         "Unlock",
         Plate::Green,
         {"Unlock  " + std::to_string(Zone->CurrencyToUnlock()), "Pictures/hud/coin"}},
        [this](SceneObject& content) {
            const auto picture = _services->Get<Assets>().Get<Picture>("Pictures/places/" + Data::Text(Zone->ZoneId()));
            AddPicture(content, "Picture", picture, {}).Rect().Place(Anchor::Left, {20, 40}, {190, 190});
            SceneObject& about = AddColumn(content, "About");
            about.Rect()->Place(Anchor::UpperLeft, {240, -20}, {420, 200});
            AddParagraph(about, "Name", Data::Text(Zone->ZoneName()), 420, 32);
            AddParagraph(about, "Description", Data::Text(Zone->Descrip()), 420, Look::TextSize, Look::QuietInk);
        },
        [&profile, zone = Zone] { return profile.UnlockWorldZone(*zone); });
    LightCurrencies(window.Object());
    window.OnDone.Subscribe([tile = Handle<UIWorldZone>(*this)](const auto&) {
        if (tile)
            tile->ShowState();
    });
}

UIWorldZone& AddUIWorldZone(SceneObject& row, Data::Record<Data::WorldZoneData> zone,
                            std::function<void(const UIWorldZone&)> onPressed)
{
    Container& services = row.Services();
    ArenaEncounterSetup encounter =
        WorldZoneEncounterGenerator(services.Get<ILocalProfile>(), services.Get<Data::QvDataLibrary>())
            .GenerateEncounter(*zone);
    SceneObject& tile = AddPanel(row, Data::Text(zone->ZoneId()), UIWorldZone::Size);
    AddPlace(tile, *zone, encounter.EncounterLevel);
    AddNames(tile, *zone);
    AddNativeSlugs(tile, *zone);
    SceneObject& foot = tile.AddChild("Foot");
    foot.Rect()->Place(Anchor::Lower, {0, 18}, {UIWorldZone::Size.X - 36, Look::Thumb});
    return tile.AddWith<UIWorldZone>([&](UIWorldZone& made) {
        made.Zone = std::move(zone);
        made.EncounterSetup = std::move(encounter);
        made.OnPressed = std::move(onPressed);
        made.Foot = &foot;
    });
}
