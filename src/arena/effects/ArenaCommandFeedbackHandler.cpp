/*
 * Answers local orders in the scene before the battle acts on them. OnReceivedCommand sorts them
 * by kind: a tower order puts scaffolding on its slot, an ability order creates a countdown at its
 * target. That countdown then follows its order by number through the sim client.
 */
#include "arena/effects/ArenaCommandFeedbackHandler.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/effects/ArenaScheduledGorvaldAbilityVisual.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "sim/components/AbilityInstances.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"

using namespace QvSim;

void ArenaCommandFeedbackHandler::Inject(Container& services)
{
    _services = &services;
    _simClient = &services.Get<IArenaSimClient>();
    _teams = &services.Get<ArenaTeamManager>();
    _views = &services.Get<ArenaObjectManager>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { OnReceivedCommand(order); })
        .AddTo(*this);
}

void ArenaCommandFeedbackHandler::OnReceivedCommand(const UnscheduledLocalCommand& order)
{
    if (!_teams->IsLocalPlayer(order.Player))
        return;
    // The command holds one kind at a time, so at most one branch runs; other kinds show nothing.
    if (const auto* slugTower = std::get_if<SimCommand_BuildUnitTower>(&order.Command))
        ShowTowerOrder(slugTower->SlotId);
    else if (const auto* defenseTower = std::get_if<SimCommand_BuildDefenseTower>(&order.Command))
        ShowTowerOrder(defenseTower->SlotId);
    else if (const auto* ability = std::get_if<SimCommand_UseGorvaldAbility>(&order.Command))
        ShowAbilityOrder(*order.Player, *ability);
}

void ArenaCommandFeedbackHandler::ShowTowerOrder(std::uint64_t slotId)
{
    ArenaTowerSlot* slot = _views->TowerSlots.TryGet(slotId);
    // A slot without a view, or one that already bears a tower, gets no scaffolding.
    if (slot && !slot->AttachedUnitTower && !slot->AttachedDefenseTower)
        slot->PlaceScaffolding();
}

void ArenaCommandFeedbackHandler::ShowAbilityOrder(SimPlayer& player, const SimCommand_UseGorvaldAbility& order)
{
    // An ability that the player does not have leaves nothing to show.
    const GorvaldAbility* ability = player.Abilities.TryGet(order.AbilityRefId);
    if (!ability)
        return;
    const ISimGorvaldAbilityInstanceData& kind = *ability->AbilityData;
    auto& visual = *_services->Instantiate<ArenaScheduledGorvaldAbilityVisual>(
        ArenaScheduledGorvaldAbilityVisualTemplate(), nullptr);
    visual.Object().SetPosition(FixUtil::ToVec3(order.Pos.RawX, order.Pos.RawZ));
    // Orders are counted from 1, so the count is also the number of the latest: after two earlier
    // ones, this is 3. That holds only if the sim client has counted this order already. The
    // offline client does so in its own subscription to the same stream, which must therefore be
    // served before this one.
    visual.Configure(kind.ResourceId, kind.PlacementRadius.value_or(1).ToFloat(), _simClient->OrdersGiven());
}
