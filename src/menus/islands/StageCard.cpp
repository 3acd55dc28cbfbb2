#include "menus/islands/StageCard.h"

#include "cards/ItemTile.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/motion/UIAnimators.h"
#include "schema/design_generated.h"

using Data::ItemCategoryType;

namespace
{
constexpr Vector2 NextSize{376, 540}; // the one that is to be played
constexpr Vector2 OtherSize{282, 424};
constexpr Color Shadow{0.3f, 0.3f, 0.34f};
constexpr int MostSlugs = 3;

// Whoever waits there wears red, and is a shadow while the stage is locked.
void AddOpponent(SceneObject& card, const Data::LevelSetupData& level, float scale, bool isLocked)
{
    const auto recipe =
        card.Services().Get<Data::QvDataLibrary>().LoadoutRecipes.TryGet(Data::Text(level.AiLoadoutId()));
    if (!recipe)
        return;
    const Color red = card.Services().Get<GameAssetsScriptable>().TeamColors.GenericAwayTeamColors.ColorTexture;
    const auto add = [&](ItemCategoryType kind, const Data::LoadoutItemInstanceRecipeData& item, Vector2 at,
                         float size) {
        Image& image = AddPicture(card, "Opponent", FindItemPicture(card, kind, Data::Text(item.ResId()), red),
                                  Vector2(size, size) * scale);
        image.Rect().SetAnchor(Anchor::Upper).SetAnchoredPosition(at * scale);
        if (isLocked)
            image.Tint = Shadow;
    };
    if (recipe->Gorvald())
        add(ItemCategoryType::Gorvald, *recipe->Gorvald(), {0, -160}, 210);
    const auto* slugs = recipe->Units();
    const int count = slugs ? std::min(MostSlugs, static_cast<int>(slugs->size())) : 0;
    for (int i = 0; i < count; ++i) {
        const Vector2 at{92 * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), -308};
        Image& plate = AddPicture(card, "Plate", "Pictures/panels/panel_inset", Vector2(84, 84) * scale);
        plate.KeepsAspect = false;
        plate.Rect().SetAnchor(Anchor::Upper).SetAnchoredPosition(at * scale);
        if (const auto* slug = slugs->Get(static_cast<unsigned>(i)))
            add(ItemCategoryType::Unit, *slug, at, 62);
    }
}

void AddTitle(SceneObject& card, int number, bool isBoss, bool isNext)
{
    SceneObject& title = AddRibbon(card, "Title", "Stage " + std::to_string(number), "",
                                   isBoss   ? Ribbon::Red
                                   : isNext ? Ribbon::Gold
                                            : Ribbon::Dusk);
    const float width = card.Rect()->Size().X * (isBoss ? 0.72f : 0.62f);
    title.Rect()->SetAnchor(Anchor::Upper).SetSizeDelta({width, isNext ? 80.0f : 66.0f});
    if (!isBoss)
        return;
    title.Find("Title")->Rect()->Fill(66, 16, 6, 2);
    AddPicture(title, "Boss", "Pictures/hud/skull", {}).Rect().Place(Anchor::Left, {18, 2}, {46, 46});
}

Button& AddPlayButton(SceneObject& card, bool isNext)
{
    if (!isNext) {
        Button& again = AddButton(card, "Play", Plate::Blue, {"", "Pictures/hud/again"});
        again.Rect().Place(Anchor::Lower, {0, 24}, {120, Look::Thumb});
        return again;
    }
    Button& play = AddButton(card, "Play", Plate::Green, {"", "Pictures/hud/play"});
    play.Rect().Place(Anchor::Lower, {0, 24}, {NextSize.X - 72, 108});
    play.Object().Add<Breathing>();
    return play;
}
} // namespace

Button* AddStageCard(SceneObject& row, const Data::LevelSetupData& level, int number, ProgressionState state)
{
    const bool isNext = state == ProgressionState::Unlocked, isLocked = state == ProgressionState::Locked;
    const Vector2 size = isNext ? NextSize : OtherSize;
    const float scale = size.X / NextSize.X;
    SceneObject& place = row.AddChild("Stage" + std::to_string(number));
    place.Rect()->SetSizeDelta({size.X, NextSize.Y + 44});
    SceneObject& card = AddPanel(place, "Card", size, isLocked ? Sheet::Dusk : Sheet::Paper);
    card.Rect()->SetAnchoredPosition({0, -18});
    if (isNext)
        AddRays(card, 300).SetAnchor(Anchor::Upper).SetAnchoredPosition({0, -160});
    AddOpponent(card, level, scale, isLocked);
    AddTitle(card, number, level.Type() == Data::LevelType::Boss, isNext);
    AddWords(card, "Threat", "Threat: " + std::to_string(level.AiLevel()))
        .Rect()
        .SetAnchor(Anchor::Upper)
        .SetAnchoredPosition({0, -376 * scale});
    if (isLocked) {
        AddPicture(card, "Lock", "Pictures/hud/lock", {}).Rect().Place(Anchor::Lower, {0, 36}, {64, 64});
        return nullptr;
    }
    Button& play = AddPlayButton(card, isNext);
    if (state == ProgressionState::Completed)
        AddPicture(card, "Done", "Pictures/hud/check", {76, 76})
            .Rect()
            .SetAnchor(Anchor::UpperRight)
            .SetAnchoredPosition({-8, 2});
    return &play;
}
