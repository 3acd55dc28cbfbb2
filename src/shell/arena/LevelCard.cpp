/*
 * Builds the card that covers an arena while its battle is prepared, and runs it frame by frame.
 * Update keeps the picture covering the screen and, once the card is marked as leaving, counts the
 * time and fades it out. AddLevelCard also binds the card as the ILoadingOverlay through which
 * others reach it.
 */
#include "shell/arena/LevelCard.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "data/Record.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Build.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/assets/MenuAssetLibrary.h"
#include "look/parts/HudParts.h"
#include "schema/design_generated.h"

#include <algorithm>

namespace
{
constexpr int AboveTheHud = 10;
constexpr float LeavingSeconds = 0.75f;
constexpr float FadingSeconds = 0.3f;     // at their end
constexpr float LongestFrame = 1 / 20.0f; // the first frames are long, and must not swallow the fading

// Numbers the level by its place in the island's list, counted from one: the third id gives the
// island's name and 3.
std::string NameOf(const Data::LevelSetupData& level, const Data::IslandData& island)
{
    int number = 0;
    for (const auto* id : Data::Each(island.LevelIds())) {
        ++number;
        if (Data::Text(id) == Data::Text(level.LevelId()))
            break;
    }
    return Format("{0} {1}", Data::Text(island.IslandName()), number);
}
} // namespace

void LevelCard::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void LevelCard::Update()
{
    // It fills the screen, whatever the screen's shape, without being stretched.
    const Vector2 screen = Rect().Size(), picture = Postcard->Picture ? Postcard->Picture->Size() : screen;
    // The greater ratio covers both sides: a 1000 by 1000 picture on a 1600 by 900 screen is
    // scaled by 1.6 to 1600 by 1600, and what is too high falls outside.
    Postcard->Rect().SetSize(picture * std::max(screen.X / picture.X, screen.Y / picture.Y));

    if (!_isLeaving)
        return;
    _secondsOfLeaving += std::min(_clock->UnscaledFrameTime(), LongestFrame);
    // The alpha stays at 1 for the first 0.45 seconds, is 0.5 at 0.6 seconds and reaches 0 at
    // 0.75, when the card is switched off.
    Group->Alpha = std::min((LeavingSeconds - _secondsOfLeaving) / FadingSeconds, 1.0f);
    if (Group->Alpha <= 0)
        Object().SetActive(false);
}

void AddLevelCard(Scene& arena)
{
    Container& services = arena.Services();
    const auto& level = services.Get<const Data::LevelSetupData>();
    const auto& island = services.Get<const Data::IslandData>();
    ScreenCanvas& canvas = AddScreenCanvas(arena, "Level Card", AboveTheHud);
    SceneObject& object = canvas.Object();
    auto& card = object.Add<LevelCard>();
    card.Group = &object.Add<CanvasGroup>();
    const MenuAssetLibrary& pictures = services.Get<MenuAssetLibrary>();
    card.Postcard = &AddImage(object, "Postcard", pictures.PostcardImages.TryGet(Data::Text(island.IslandId())));
    Image& ribbon = AddSheet(object, "Ribbon", "Pictures/panels/title");
    ribbon.Rect().Place(Anchor::Lower, {0, 64}, {640, 116});
    AddWords(ribbon.Object(), "Name", NameOf(level, island), 52, HudLook::Paper).Rect().Fill(70, 70, 22, 8);
    services.Bind<LevelCard, ILoadingOverlay>().Instance(card);
}
