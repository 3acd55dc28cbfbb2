#include "menus/islands/StageCard.h"

#include "base/Text.h"
#include "cards/ItemTile.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/motion/UIAnimators.h"
#include "look/tooltips/WhyLocked.h"
#include "schema/design_generated.h"

using Data::ItemCategoryType;

namespace
{
constexpr Vector2 NextSize{366, 424}; // the one that is to be played
constexpr Vector2 OtherSize{282, 344};
constexpr Color Shadow{0.3f, 0.3f, 0.34f};
constexpr int MostSlugs = 3;
constexpr float SolidOpacity = 0.9f;

// Who leads comes first. Whoever is only rolled when the battle begins has no picture.
std::vector<PicturePtr> FindOpponents(const SceneObject& near, const Data::LevelSetupData& level)
{
    const Color red = near.Services().Get<GameAssetsScriptable>().TeamColors.GenericAwayTeamColors.ColorTexture;
    std::vector<PicturePtr> pictures;
    const auto add = [&](ItemCategoryType kind, const Data::LoadoutItemInstanceRecipeData* item) {
        if (item && item->ResId())
            if (PicturePtr picture = FindItemPicture(near, kind, item->ResId()->str(), red))
                pictures.push_back(std::move(picture));
    };
    const auto& teams = near.Services().Get<Data::QvDataLibrary>().LoadoutRecipes;
    if (const auto team = teams.TryGet(Data::Text(level.AiLoadoutId()))) {
        add(ItemCategoryType::Gorvald, team->Gorvald());
        for (const auto* slug : Data::Each(team->Units()))
            add(ItemCategoryType::Unit, slug);
    }
    return pictures;
}

// Whoever waits there is a shadow while the stage is locked.
void AddOpponents(SceneObject& face, const Data::LevelSetupData& level, float scale, bool isLocked)
{
    const auto add = [&](const PicturePtr& picture, Vector2 at, float size) {
        Image& image = AddPicture(face, "Opponent", picture, Vector2(size, size) * scale);
        image.Rect().SetAnchor(Anchor::Upper).SetAnchoredPosition(at * scale);
        if (isLocked)
            image.Tint = Shadow;
    };
    const std::vector<PicturePtr> opponents = FindOpponents(face, level);
    if (opponents.empty())
        return;
    add(opponents.front(), {0, -146}, 192);
    const int count = std::min(MostSlugs, static_cast<int>(opponents.size()) - 1);
    for (int i = 0; i < count; ++i) {
        const Vector2 at{86 * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), -288};
        Image& plate = AddPicture(face, "Plate", "Pictures/panels/panel_inset", Vector2(80, 80) * scale);
        plate.KeepsAspect = false;
        plate.Rect().SetAnchor(Anchor::Upper).SetAnchoredPosition(at * scale);
        add(opponents[static_cast<std::size_t>(i) + 1], at, 60);
    }
}

bool IsLastOfItsIsland(const Data::LevelSetupData& level, const Data::QvDataLibrary& library)
{
    const std::string id = Data::Text(level.LevelId());
    const auto island = FindIsland(id, library);
    return island && CampaignProgress::LevelsOf(*island).back() == id;
}

void AddTitle(SceneObject& card, int number, bool isLast, bool isNext)
{
    SceneObject& title = AddRibbon(card, "Title", "Stage " + std::to_string(number), "",
                                   isLast   ? Ribbon::Red
                                   : isNext ? Ribbon::Gold
                                            : Ribbon::Dusk);
    const float width = card.Rect()->Size().X * (isLast ? 0.72f : 0.62f);
    title.Rect()->SetAnchor(Anchor::Upper).SetSizeDelta({width, isNext ? 80.0f : 66.0f});
    if (!isLast)
        return;
    title.Find("Title")->Rect()->Fill(66, 16, 6, 2);
    AddPicture(title, "Boss", "Pictures/hud/skull", {}).Rect().Place(Anchor::Left, {18, 2}, {46, 46});
}

// All of the card can be pressed, but not the clear pixels beside its round corners.
Button& AddButtonOver(SceneObject& card, const char* name)
{
    Image& paper = *card.Get<Image>();
    paper.TakesHits = false;
    SceneObject& face = card.AddChild(name);
    face.Rect()->Fill();
    auto& solid = face.Add<Image>();
    solid.Picture = paper.Picture;
    solid.HitOpacity = SolidOpacity;
    solid.Tint = Colors::Clear;
    auto& button = face.Add<Button>();
    button.OnPress.Subscribe([&face] { PlaySound(face, "click"); });
    return button;
}
} // namespace

PicturePtr FindOpponent(const SceneObject& near, const Data::LevelSetupData& level)
{
    const std::vector<PicturePtr> opponents = FindOpponents(near, level);
    return opponents.empty() ? nullptr : opponents.front();
}

Button* AddStageCard(SceneObject& row, const Data::LevelSetupData& level, int number, ProgressionState state)
{
    const bool isNext = state == ProgressionState::Unlocked, isLocked = state == ProgressionState::Locked;
    const Vector2 size = isNext ? NextSize : OtherSize;
    const float scale = size.Y / NextSize.Y;
    SceneObject& place = row.AddChild("Stage" + std::to_string(number));
    place.Rect()->SetSizeDelta({size.X, StageHeight});
    SceneObject& card = AddPanel(place, "Card", size, isLocked ? Sheet::Dusk : Sheet::Paper);
    Button& button = AddButtonOver(card, isLocked ? "Locked" : "Play");
    button.SetInteractable(!isLocked);
    SayWhyLocked(button, [number] { return Format("Win stage {0} first", number - 1); });
    SceneObject& face = button.Object();
    if (isNext)
        AddRays(face, 270).SetAnchor(Anchor::Upper).SetAnchoredPosition({0, -146});
    AddOpponents(face, level, scale, isLocked);
    AddWords(face, "Threat", "Threat: " + std::to_string(level.AiLevel()))
        .Rect()
        .SetAnchor(Anchor::Upper)
        .SetAnchoredPosition({0, -364 * scale});
    AddTitle(card, number, IsLastOfItsIsland(level, card.Services().Get<Data::QvDataLibrary>()), isNext);
    if (!isNext)
        AddPicture(face, "Sign", isLocked ? "Pictures/hud/lock" : "Pictures/hud/again", {})
            .Rect()
            .Place(Anchor::LowerRight, {-14, 16}, {44, 44});
    if (state == ProgressionState::Completed)
        AddPicture(card, "Done", "Pictures/hud/check", {76, 76})
            .Rect()
            .SetAnchor(Anchor::UpperRight)
            .SetAnchoredPosition({-8, 2});
    return isLocked ? nullptr : &button;
}
