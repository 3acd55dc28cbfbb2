#include "hud/buttons/UIMoveGorvaldHUDButton.h"

#include "arena/input/ArenaInputHandler.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "hud/buttons/LocalGorvald.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"

void UIMoveGorvaldHUDButton::Inject(Container& services)
{
    DragOutButton::Inject(services);
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<QvSim::SimWorld>();
    auto* input = &services.Get<ArenaInputHandler>();
    Orders = {
        .PickedUp = [input](Vector2 screen) { input->PickedUpGorvaldMoveButton(screen); },
        .Dragged = [input](Vector2 screen) { input->DraggedGorvaldMoveButton(screen); },
        .Stowed = [input] { input->StowedGorvaldMoveButton(); },
        .Dropped =
            [this, input](Vector2 screen) {
                if (const QvSim::Gorvald* gorvald = TryGetLocalGorvald(*_teams, *_world))
                    return input->DroppedGorvaldMoveButton(screen, *gorvald);
                input->CanceledGorvaldMoveButton();
                return false;
            },
        .Canceled = [input] { input->CanceledGorvaldMoveButton(); },
    };
}

bool UIMoveGorvaldHUDButton::CanUse() const
{
    const QvSim::Gorvald* gorvald = TryGetLocalGorvald(*_teams, *_world);
    return gorvald && gorvald->IsAlive() && gorvald->FinishedMoveCooldown;
}

void UIMoveGorvaldHUDButton::Refresh()
{
    ShowState(CanUse());
    const QvSim::Gorvald* gorvald = TryGetLocalGorvald(*_teams, *_world);
    const bool isResting = gorvald && gorvald->IsAlive() && !gorvald->FinishedMoveCooldown;
    Cooldown->FillAmount = isResting ? RestedShare(*gorvald) : 0;
}

std::string UIMoveGorvaldHUDButton::Explain() const
{
    return CanUse() ? "Drag him to your own slot: slugs start there" : "Your Gorvald needs a breather";
}

ItemInBattle UIMoveGorvaldHUDButton::About() const
{
    return {Kind, {.Stats = &Kind->LinkedStats, .VisibleStats = &UIStats::TrainSlugButtonConfig}};
}

UIMoveGorvaldHUDButton& AddMoveGorvaldHUDButton(SceneObject& row, const QvSim::ISimGorvaldInstanceData& gorvald,
                                                const Color& owner)
{
    SceneObject& object = row.AddChild("MoveGorvald", [&](SceneObject& card) {
        card.Rect()->SetSizeDelta(Look::Card);
        Image& plate = AddPicture(card, "Plate", "Pictures/panels/round", {});
        plate.Rect().Place(Anchor::Center, {0, 0}, {120, 120});
        plate.TakesHits = true;
        plate.HitOpacity = 0.5f; // it is round
        const PicturePtr portrait =
            card.Services().Get<ArenaAssetLibrary>().GorvaldIcons.TryGet(gorvald.ResourceId, owner);
        Image& art = AddPicture(card, "Art", portrait, {});
        art.Rect().Place(Anchor::Center, {0, 6}, {96, 96});
        Image& cooldown = AddPicture(card, "Cooldown", portrait, {});
        cooldown.Rect().Place(Anchor::Center, {0, 6}, {96, 96});
        cooldown.Fill = Image::Filling::Around;
        cooldown.FillAmount = 0;
        AddPicture(card, "Mark", "Pictures/hud/arrow_up", {}).Rect().Place(Anchor::UpperRight, {2, -2}, {36, 36});

        card.AddWith<UIMoveGorvaldHUDButton>([&](UIMoveGorvaldHUDButton& button) {
            button.Kind = &gorvald;
            button.Art = &art;
            button.Cooldown = &cooldown;
        });
    });
    return *object.Get<UIMoveGorvaldHUDButton>();
}
