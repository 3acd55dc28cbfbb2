#include "hud/buttons/UIDefenceTowerButton.h"

#include "arena/input/ArenaInputHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/parts/KindName.h"
#include "sim/kinds/ISimBuildingInstanceData.h"

using namespace QvSim;

namespace
{
constexpr Vector2 CardSize{96, 108}; // small, since there is a build menu too
} // namespace

void UIDefenceTowerButton::Inject(Container& services)
{
    DragOutButton::Inject(services);
    _teams = &services.Get<ArenaTeamManager>();
    auto* input = &services.Get<ArenaInputHandler>();
    Orders = {
        .PickedUp = [this, input](Vector2 screen) { input->PickedUpDefenceTowerButton(screen, *BuildingInstance); },
        .Dragged = [input](Vector2 screen) { input->DraggedDefenceTowerButton(screen); },
        .Stowed = [input] { input->StowedDefenceTowerButton(); },
        .Dropped = [this,
                    input](Vector2 screen) { return input->DroppedDefenceTowerButton(screen, *BuildingInstance); },
        .Canceled = [input] { input->CanceledDefenceTowerButton(); },
    };
}

void UIDefenceTowerButton::Refresh()
{
    const bool isEnough = HasEnergy(*_teams, BuildingInstance->EnergyCost);
    ShowState(isEnough);
    Price->Style.Color = isEnough ? Look::Ink : Look::Short;
}

std::string UIDefenceTowerButton::Explain() const
{
    const int missing = MissingEnergy(*_teams, BuildingInstance->EnergyCost);
    return Format(missing > 0 ? "{0}: you need {1} more energy" : "{0}: drag it onto one of your free slots",
                  NameOf(*BuildingInstance), missing);
}

ItemInBattle UIDefenceTowerButton::About() const
{
    return {BuildingInstance, {.VisibleStats = &UIStats::TrainSlugButtonConfig}};
}

UIDefenceTowerButton& AddDefenceTowerButton(SceneObject& column, const ISimBuildingInstanceData& building,
                                            const Color& owner)
{
    SceneObject& object = column.AddChild(building.ResourceId, [&](SceneObject& card) {
        card.Rect()->SetSizeDelta(CardSize);
        AddSheet(card, "Sheet", "Pictures/panels/card").TakesHits = true;
        const auto& icons = card.Services().Get<ArenaAssetLibrary>().DefenseTowerIcons;
        Image& art = AddPicture(card, "Art", icons.TryGet(building.ResourceId, owner), {});
        art.Rect().Place(Anchor::Upper, {0, -5}, {66, 66});
        Text& price = AddPriceChip(card, building.EnergyCost);

        card.AddWith<UIDefenceTowerButton>([&](UIDefenceTowerButton& button) {
            button.BuildingInstance = &building;
            button.Art = &art;
            button.Price = &price;
        });
    });
    return *object.Get<UIDefenceTowerButton>();
}
