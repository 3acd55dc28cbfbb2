#include "menus/islands/IslandRow.h"

#include "engine/container/Container.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/MenuAssetLibrary.h"
#include "look/motion/UIAnimators.h"
#include "menus/home/ScrollPlace.h"
#include "menus/islands/CampaignProgress.h"
#include "profile/ProfileInterface.h"
#include "schema/design_generated.h"

namespace
{
constexpr Vector2 PictureSize{400, 250};
constexpr Vector2 CardSize{424, 470};
constexpr float OtherSize = 0.8f; // of those that are not next
constexpr Color Faded{0.6f, 0.62f, 0.68f};

// As the realms list them.
std::vector<Data::Record<Data::IslandData>> IslandsInOrder(const Data::QvDataLibrary& library)
{
    std::vector<Data::Record<Data::IslandData>> islands;
    for (const auto& [realmId, realm] : library.Realms.AllPairs())
        for (const auto* id : Data::Each(realm->IslandIds()))
            if (auto island = library.Islands.TryGet(Data::Text(id)))
                islands.push_back(std::move(island));
    return islands;
}

void AddIsland(SceneObject& row, const Data::IslandData& island, bool isNext, std::function<void()> onVisit)
{
    Container& services = row.Services();
    const auto& library = services.Get<Data::QvDataLibrary>();
    auto& profile = services.Get<ILocalProfile>();
    const ProgressionState state = CampaignProgress::OfIsland(island, profile);
    const bool isLocked = state == ProgressionState::Locked;
    const float size = isNext ? 1 : OtherSize;

    SceneObject& place = row.AddChild(Data::Text(island.IslandId()));
    place.Rect()->SetSizeDelta(CardSize * size);
    SceneObject& card = place.AddChild("Card");
    card.Rect()->SetSizeDelta(CardSize);
    card.SetLocalScale({size, size, 1});
    SceneObject& frame = AddPanel(card, "Frame", PictureSize + Vector2(24, 28));
    frame.Rect()->SetAnchor(Anchor::Upper).SetPivot(Anchor::Upper).SetAnchoredPosition({});
    Image& postcard = AddPicture(
        frame, "Picture", services.Get<MenuAssetLibrary>().PostcardImages.TryGet(Data::Text(island.IslandId())), {});
    postcard.Rect().Fill(14, 14, 18, 14);
    postcard.KeepsAspect = false;
    frame.Add<Button>().OnPress.Subscribe(onVisit); // also a locked one can be looked at

    SceneObject& plate =
        AddPanel(card, "Name", {350, isLocked ? 118.0f : 92.0f}, isLocked ? Sheet::Dusk : Sheet::Paper);
    plate.Rect()->SetAnchor(Anchor::Upper).SetAnchoredPosition({0, -PictureSize.Y - 42});
    SceneObject& words = AddColumn(plate, "Words", 0);
    words.Get<ColumnLayout>()->Align = Anchor::Upper;
    words.Rect()->SetAnchoredPosition({0, 4});
    AddWords(words, "Title", Data::Text(island.IslandName()), isNext ? 34 : 30);
    AddWords(words, "Levels", CampaignProgress::DifficultyOf(island, library), 22, Look::QuietInk);
    if (isLocked) {
        postcard.Tint = Faded;
        AddWords(words, "Unlock", CampaignProgress::WhatUnlocks(island, profile, library), Look::SmallSize,
                 Look::QuietInk);
        AddPicture(plate, "Lock", "Pictures/hud/lock", {}).Rect().Place(Anchor::UpperLeft, {16, -12}, {40, 40});
        return;
    }
    if (state == ProgressionState::Completed)
        AddPicture(plate, "Done", "Pictures/hud/check", {}).Rect().Place(Anchor::UpperRight, {20, 20}, {64, 64});
    Button& visit = isNext ? AddButton(card, "Visit", Plate::Green, {"Visit", "Pictures/hud/play"}, std::move(onVisit))
                           : AddButton(card, "Visit", Plate::Blue, "Visit", std::move(onVisit));
    visit.Rect().SetAnchor(Anchor::Upper).SetPivot(Anchor::Upper).SetAnchoredPosition({0, -PictureSize.Y - 86});
    visit.Rect().SetSizeDelta({isNext ? 250.0f : 200.0f, 106});
    if (isNext)
        visit.Object().Add<Breathing>();
}
} // namespace

Task<> IslandRow::Fill()
{
    const CancelToken left = Token();
    co_await OpenIslandsThatAreDue();
    if (left.IsCancelled())
        co_return;
    auto& profile = _services->Get<ILocalProfile>();
    ScrollArea& area = AddScrollArea(Object(), "Islands", true);
    PlaceInTheMiddle(area.Rect(), CardSize.Y + 12, 0, 0);
    auto& row = *area.Content->Get<RowLayout>();
    row.Spacing = 8;
    row.Align = Anchor::Left;
    bool isNextKnown = false;
    for (const auto& island : IslandsInOrder(_services->Get<Data::QvDataLibrary>())) {
        const bool isNext = !isNextKnown && CampaignProgress::OfIsland(*island, profile) == ProgressionState::Unlocked;
        isNextKnown = isNextKnown || isNext;
        AddIsland(*area.Content, *island, isNext, [this, shown = island] { OnVisit(*shown); });
    }
    MoveShortRow(area, 0.5f);
}

Task<> IslandRow::OpenIslandsThatAreDue()
{
    const auto& library = _services->Get<Data::QvDataLibrary>();
    auto& profile = _services->Get<ILocalProfile>();
    for (const auto& [id, island] : library.Islands.AllPairs())
        if (CampaignProgress::IsDue(*island, profile, library))
            co_await Wait(_services->Get<ProfileInterface>().UnlockIsland(id, 0), Token());
}

void AddIslandRow(SceneObject& place, std::function<void(const Data::IslandData& island)> onVisit)
{
    SceneObject& row = place.AddChild("IslandRow");
    row.Rect()->Fill();
    row.AddWith<IslandRow>([&](IslandRow& made) { made.OnVisit = std::move(onVisit); });
}
