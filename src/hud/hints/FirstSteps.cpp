#include "hud/hints/FirstSteps.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/buttons/UIGorvaldAbilityButton.h"
#include "hud/buttons/UIMoveGorvaldHUDButton.h"
#include "hud/hints/HudHint.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/FactionSpecifier.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

using namespace QvSim;

namespace
{
constexpr float ShownSeconds = 12;
constexpr float RestSeconds = 60;
constexpr int PlentyOfEnergy = 60;

struct Situation {
    const SimPlayer& Player;
    const BaseQuerier& Bases;
    const ArenaUIHUD& Hud;

    bool HasTower() const
    {
        return Bases.GetNumUnitTowers(FactionSpecifier::AlliesOf(Player.CurrentTeam->TeamNumber)) > 0;
    }
    bool HasFreeSlot() const
    {
        return Bases.GetNumTowerSlots(FactionSpecifier::AlliesOf(Player.CurrentTeam->TeamNumber), false) > 0;
    }
    bool HasSlugs() const { return !Player.SlugPen.IsEmpty(); }
    bool IsPenFull() const // so that the towers stand idle
    {
        const auto isFull = [this](const SlugKindProgress& kind) {
            return Player.SlugPen.GetSlugCount(kind.Kind->ResourceId) >= kind.BuildState.MaxTrainSize;
        };
        return HasSlugs() && std::ranges::all_of(Player.SlugKinds, isFull);
    }
    bool IsRich() const { return HasTower() && Player.Energy >= PlentyOfEnergy; }
    bool CanUpgradeTower() const
    {
        for (const UnitTower& tower : Bases.GetUnitTowers(Player.PlayerNumber))
            if (const auto* next = tower.Upgrades.NextUpgrade();
                next && tower.ConstructionOperation.IsComplete && Player.Energy >= next->Cost)
                return true;
        return false;
    }
};

template <class Order>
bool Is(const SimCommand& order)
{
    return std::holds_alternative<Order>(order);
}
bool IsCapture(const SimCommand& order)
{
    const auto* sent = std::get_if<SimCommand_SpawnUnitGroup>(&order);
    return sent && sent->Target.Type == WaypointTargetData::TargetType::Entity;
}
} // namespace

struct Lesson {
    const char* TooltipId;
    const char* Words;
    bool (*IsDue)(const Situation& now);
    bool (*IsLearnt)(const SimCommand& order);
};

static const Lesson Lessons[] = {
    {"build_slug_tower", "Tap a blue slot and choose slugs to train there", [](const Situation&) { return true; },
     Is<SimCommand_BuildUnitTower>},
    {"build_slug_tower", "You have no slug tower: tap a blue slot!",
     [](const Situation& now) { return !now.HasTower() && now.HasFreeSlot(); },
     [](const SimCommand&) { return false; }}, // it may fall
    {"spawn_slugs", "Your slugs are ready: drag them onto the field",
     [](const Situation& now) { return now.HasSlugs(); }, Is<SimCommand_SpawnUnitGroup>},
    {"spawn_slugs", "No more slugs fit in: send them out!", [](const Situation& now) { return now.IsPenFull(); },
     [](const SimCommand&) { return false; }}, // worth saying again and again
    {"capture_build_slot", "Drag slugs onto a grey slot to make it yours",
     [](const Situation& now) { return now.HasSlugs(); }, IsCapture},
    {"capture_geyser", "Drag slugs onto a geyser: it pays you energy",
     [](const Situation& now) { return now.HasSlugs(); }, IsCapture},
    {"use_ability", "Drag one of your Gorvald's powers onto the field",
     [](const Situation& now) {
         return now.HasTower() && std::ranges::any_of(now.Hud.AbilityButtons(), &UIGorvaldAbilityButton::CanUse);
     },
     Is<SimCommand_UseGorvaldAbility>},
    {"upgrade_slug", "Tap a tower to make its slugs stronger",
     [](const Situation& now) { return now.CanUpgradeTower(); }, Is<SimCommand_UpgradeSlug>},
    {"upgrade_nexus", "Tap your nexus to earn more energy", [](const Situation& now) { return now.IsRich(); },
     Is<SimCommand_UpgradeResourceNexus>},
    {"train_slug", "Tap a slug's card to train more at once", [](const Situation& now) { return now.IsRich(); },
     Is<SimCommand_QueueUnitToTrain>},
    {"use_move_gorvald", "Drag your Gorvald onto one of your slots",
     [](const Situation& now) {
         return now.HasTower() && now.Hud.MoveGorvaldButton() && now.Hud.MoveGorvaldButton()->CanUse();
     },
     Is<SimCommand_MoveGorvald>},
    {"upgrade_slug", "You have energy to spare: build and improve!",
     [](const Situation& now) { return now.IsRich() && (now.HasFreeSlot() || now.CanUpgradeTower()); },
     [](const SimCommand&) { return false; }},
};

void FirstSteps::Inject(Container& services)
{
    _services = &services;
    _teams = &services.Get<ArenaTeamManager>();
    _hint = &services.Get<HudHint>();
    const auto& taught = services.Get<const ArenaConfig>().Setup.PossibleTooltipIds;
    for (const Lesson& lesson : Lessons)
        if (std::ranges::find(taught, lesson.TooltipId) != taught.end())
            _steps.push_back({&lesson});
}

void FirstSteps::Awake()
{
    _services->Get<ArenaController>()
        .UpdateAppearance()
        .Subscribe([this](const ArenaDeltaTime& step) { Refresh(step.DeltaTimeSeconds.ToFloat()); })
        .AddTo(*this);
    _services->Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { NoteOrder(order); })
        .AddTo(*this);
}

void FirstSteps::NoteOrder(const UnscheduledLocalCommand& order)
{
    if (_teams->IsLocalPlayer(order.Player))
        std::erase_if(_steps, [&order](const Step& step) { return step.Taught->IsLearnt(order.Command); });
}

void FirstSteps::Refresh(float seconds)
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (!player)
        return;
    const Situation now{player->Player, _services->Get<SimWorld>().Querier->Bases, _services->Get<ArenaUIHUD>()};
    const auto stillHolds = [&](const Step& step) { return step.Taught == _told && _told->IsDue(now); };
    if (_told && std::ranges::none_of(_steps, stillHolds))
        _hint->Withdraw(std::exchange(_told, nullptr)->Words);
    for (Step& step : _steps)
        step.SecondsOfRest -= seconds;
    const auto due = std::ranges::find_if(
        _steps, [&now](const Step& step) { return step.SecondsOfRest <= 0 && step.Taught->IsDue(now); });
    if (due == _steps.end())
        return;
    if (!_hint->Remind(due->Taught->Words))
        return;
    _told = due->Taught;
    due->SecondsShown += seconds;
    if (due->SecondsShown >= ShownSeconds) {
        due->SecondsShown = 0;
        due->SecondsOfRest = RestSeconds;
    }
}
