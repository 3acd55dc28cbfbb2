#include "hud/buttons/UIGorvaldAbilityButton.h"

#include "arena/battle/FixUtil.h"
#include "arena/input/ArenaInputHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "hud/buttons/LocalGorvald.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/parts/KindName.h"
#include "sim/components/GorvaldAbility.h"

void UIGorvaldAbilityButton::Inject(Container& services)
{
    DragOutButton::Inject(services);
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<QvSim::SimWorld>();
    _input = &services.Get<ArenaInputHandler>();
    Orders = {
        .PickedUp = [this](Vector2 screen) { _input->PickedUpGorvaldAbility(*AbilityData, screen); },
        .Dragged = [this](Vector2 screen) { _input->DraggedGorvaldAbility(*AbilityData, screen); },
        .Stowed = [this] { _input->StowedGorvaldAbility(*AbilityData); },
        .Dropped = [this](Vector2) { return _input->PlacedGorvaldAbilityInWorld(*AbilityData); },
        .Canceled = [this] { _input->CanceledGorvaldAbility(*AbilityData); },
    };
}

const QvSim::GorvaldAbility* UIGorvaldAbilityButton::TryGetAbility() const
{
    ArenaPlayer* player = _teams->LocalPlayer.Value();
    return player ? player->Player.Abilities.TryGet(AbilityData->ResourceId) : nullptr;
}

bool UIGorvaldAbilityButton::IsGorvaldAlive() const
{
    const QvSim::Gorvald* gorvald = TryGetLocalGorvald(*_teams, *_world);
    return gorvald && gorvald->IsAlive();
}

bool UIGorvaldAbilityButton::LacksSlugs() const
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    return player && player->Player.SlugPen.IsEmpty() &&
           std::holds_alternative<QvSim::AA_RemoteSpawnDI>(AbilityData->Action);
}

bool UIGorvaldAbilityButton::CanUse() const
{
    const QvSim::GorvaldAbility* ability = TryGetAbility();
    return ability && ability->IsCooledDown() && IsGorvaldAlive() && !LacksSlugs() &&
           HasEnergy(*_teams, AbilityData->EnergyCost);
}

void UIGorvaldAbilityButton::Refresh()
{
    const QvSim::GorvaldAbility* ability = TryGetAbility();
    if (!ability)
        return;
    const QvSim::SingleTimer& rest = ability->Cooldown;
    Cooldown->FillAmount =
        IsGorvaldAlive() && !ability->IsCooledDown() ? FixUtil::ShareDone(rest.TotalSeconds, rest.SecondsRemaining) : 0;
    ShowState(CanUse());
    Price->Style.Color = HasEnergy(*_teams, AbilityData->EnergyCost) ? Look::Ink : Look::Short;
}

std::string UIGorvaldAbilityButton::Explain() const
{
    const std::string name = NameOf(*AbilityData);
    const QvSim::GorvaldAbility* ability = TryGetAbility();
    if (!IsGorvaldAlive())
        return Format("{0}: your Gorvald has to get up first", name);
    if (ability && !ability->IsCooledDown()) {
        const int seconds = ability->Cooldown.SecondsRemaining.ToInt() + 1;
        return Format(seconds > 1 ? "{0}: ready in {1} seconds" : "{0}: ready in a second", name, seconds);
    }
    if (LacksSlugs())
        return Format("{0}: no slugs are waiting", name);
    return CanUse() ? Format("{0}: drag it onto the field", name)
                    : Format("{0}: you need {1} more energy", name, MissingEnergy(*_teams, AbilityData->EnergyCost));
}

std::string UIGorvaldAbilityButton::ExplainDrop(Vector2 screen) const
{
    const char* whyNot = _input->WhyNotCastAt(screen, *AbilityData);
    return whyNot ? whyNot : Explain();
}

ItemInBattle UIGorvaldAbilityButton::About() const
{
    return {AbilityData, {.Stats = &AbilityData->LinkedStats, .VisibleStats = &UIStats::BuildSlugTowerButtonConfig}};
}

UIGorvaldAbilityButton& AddGorvaldAbilityButton(SceneObject& row, const QvSim::ISimGorvaldAbilityInstanceData& ability)
{
    SceneObject& object = row.AddChild(ability.ResourceId, [&](SceneObject& card) {
        card.Rect()->SetSizeDelta(Look::Card);
        const PicturePtr icon = card.Services().Get<ArenaAssetLibrary>().GorvaldAbilityIcons.TryGet(ability.ResourceId);
        Image& art = AddPicture(card, "Art", icon, {});
        art.Rect().Place(Anchor::Upper, {0, 0}, {104, 104});
        art.TakesHits = true;
        Image& cooldown = AddPicture(card, "Cooldown", icon, {});
        cooldown.Rect().Place(Anchor::Upper, {0, 0}, {104, 104});
        cooldown.Fill = Image::Filling::Around;
        cooldown.FillAmount = 0;
        Text& price = AddPriceChip(card, ability.EnergyCost);

        card.AddWith<UIGorvaldAbilityButton>([&](UIGorvaldAbilityButton& button) {
            button.AbilityData = &ability;
            button.Art = &art;
            button.Cooldown = &cooldown;
            button.Price = &price;
        });
    });
    return *object.Get<UIGorvaldAbilityButton>();
}
