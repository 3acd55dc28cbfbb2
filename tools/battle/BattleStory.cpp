#include "BattleStory.h"

#include "base/Text.h"
#include "sim/ai/AITask.h"
#include "sim/ai/AutonomousAIv1.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/DialogueEvents.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/ResourceEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"

#include <cstdio>

using namespace QvSim;

namespace
{
int PlayerOf(const BaseEntity& entity)
{
    return entity.Owner().GetPlayerOwner().PlayerNumber.Value;
}

std::string MembersOf(const UnitGroup& group)
{
    std::map<std::string, int> kinds;
    for (const UnitAgent* slug : group.Members())
        ++kinds[slug->Data->ResourceId];
    std::string text;
    for (const auto& [kind, count] : kinds)
        text += Format(" {0} {1}", count, kind);
    return text;
}
} // namespace

void BattleStory::TellLoadouts()
{
    for (const auto& player : _battle.World().Players->AllPlayers()) {
        std::string text = "has";
        const auto add = [&text](const IDataInstance& item) {
            const BattleItem named = item.ToBattleItem();
            text += Format(" {0} {1}{2}", named.Id, named.Level, std::string(named.Affixes.size(), '*'));
        };
        const SimPlayerLoadout& loadout = player->Loadout;
        if (loadout.Gorvald)
            add(*loadout.Gorvald);
        const auto addAll = [&](const auto& items) {
            for (int i = 0; i < items.Count(); ++i)
                add(items[i]);
        };
        addAll(loadout.Abilities);
        addAll(loadout.Slugs);
        addAll(loadout.Buildings);
        Line(player->PlayerNumber.Value, text);
    }
}

void BattleStory::TellFrame()
{
    for (const SimEvent* event : _battle.World().Events.AllEvents())
        Tell(*event);
    TellAbilities();
    if (_battle.Frame % StandingsEvery == 0)
        TellStandings();
}

void BattleStory::Tell(const SimEvent& event)
{
    using enum SimEventType;
    switch (event.EventType) {
    case SlugTowerSpawned: {
        const UnitTower& tower = *event.As<SlugTowerSpawnedEvent>().Tower;
        return Line(PlayerOf(tower), "builds " + tower.ResId() + " at " + tower.Slot().PositionId);
    }
    case DefenseTowerSpawned: {
        const DefenseTower& tower = *event.As<DefenseTowerSpawnedEvent>().Tower;
        return Line(PlayerOf(tower), "builds " + tower.ResId() + " at " + tower.Slot().PositionId);
    }
    case SlugTowerDestroyed: {
        const UnitTower& tower = *event.As<SlugTowerDestroyedEvent>().Tower;
        return Line(PlayerOf(tower), "LOSES " + tower.ResId() + " at " + tower.Slot().PositionId);
    }
    case DefenseTowerDestroyed: {
        const DefenseTower& tower = *event.As<DefenseTowerDestroyedEvent>().Tower;
        return Line(PlayerOf(tower), "LOSES " + tower.ResId() + " at " + tower.Slot().PositionId);
    }
    case SlugTowerUpgradeResearched: {
        const auto& upgrade = event.As<TowerUpgradeResearchedEvent>();
        // Each tower of the kind tells of it, and each new one again.
        int& told = _ranks[{PlayerOf(*upgrade.Tower), upgrade.Tower->ResId()}];
        if (std::exchange(told, std::max(told, upgrade.NewRank)) < upgrade.NewRank)
            Line(PlayerOf(*upgrade.Tower), Format("improves {0} to {1}", upgrade.Tower->ResId(), upgrade.NewRank));
        return;
    }
    case NexusUpgradeResourceResearched: {
        const auto& upgrade = event.As<NexusUpgradeResourceResearchedEvent>();
        return Line(PlayerOf(*upgrade.Nexus), Format("earns more: {0}", upgrade.Rank));
    }
    case BuildSlotCaptured: {
        const auto& capture = event.As<BuildSlotCapturedEvent>();
        return Line(capture.NewOwner->TeamNumber.Value, "captures " + capture.Slot->PositionId);
    }
    case ResourceGeyserCaptured: {
        const auto& capture = event.As<ResourceGeyserCapturedEvent>();
        return Line(capture.NewOwner->TeamNumber.Value, "captures " + capture.Geyser->PositionId);
    }
    case GroupSpawned: {
        const UnitGroup& group = *event.As<GroupSpawnedEvent>().Group;
        return Line(PlayerOf(group), "sends" + MembersOf(group));
    }
    case GorvaldDespawned:
        return Line(event.As<GorvaldDespawnedEvent>().Owner->PlayerNumber.Value, "LOSES the Gorvald");
    case DialogueTriggered:
        return Line(2, Format("says \"{0}\"", event.As<DialogueEvent>().Text));
    case SlugDestroyed:
        ++_lost[PlayerOf(*event.As<SlugDestroyedEvent>().Unit)];
        return;
    case NexusTookDamage: {
        const auto& hit = event.As<NexusTookDamageEvent>();
        const int player = PlayerOf(*hit.Nexus);
        const int tenths = (10 * hit.NewTotal + hit.Nexus->Body.MaxHealth - 1) / hit.Nexus->Body.MaxHealth;
        if (const auto [told, isFirst] = _nexusTenths.try_emplace(player, 10); tenths < told->second) {
            told->second = tenths;
            Line(player, Format("has a nexus of {0} %", 10 * tenths));
        }
        return;
    }
    default:
        return;
    }
}

void BattleStory::TellAbilities()
{
    for (const auto& player : _battle.World().Players->AllPlayers())
        for (const GorvaldAbility& ability : player->Abilities.All)
            if (ability.IsCooledDown())
                _coolingAbilities.erase(&ability);
            else if (_coolingAbilities.insert(&ability).second && _battle.Frame > 1)
                Line(player->PlayerNumber.Value, "casts " + ability.AbilityData->ResourceId);
}

void BattleStory::TellStandings()
{
    std::string text;
    for (const auto& player : _battle.World().Players->AllPlayers()) {
        const int number = player->PlayerNumber.Value;
        text += Format("  | {0} energy, {1} slugs, {2} waiting, {3} lost", player->Energy.ToInt(),
                       _battle.World().Querier->Units.GetNumSlugs(player->PlayerNumber), player->SlugPen.CountSlugs(),
                       std::exchange(_lost[number], 0));
    }
    Line(0, text);
}

void BattleStory::TellThoughts()
{
    for (const auto& player : _battle.World().Players->AllPlayers()) {
        const auto* opponent = dynamic_cast<const AutonomousAIv1*>(player->AI.get());
        if (!opponent)
            continue;
        std::string text = "thinks of";
        for (const auto& task : opponent->AllTasks())
            if (task->Urgency > 0 || task->IsActive)
                text += Format(" {0}{1} {2}", task->IsActive ? "*" : "", task->Name, task->Urgency.ToInt());
        Line(player->PlayerNumber.Value, text);
    }
}

// The second player's lines stand further to the right.
void BattleStory::Line(int player, const std::string& text)
{
    const auto seconds = static_cast<int>(_battle.Frame / 10);
    std::printf("%2d:%02d %s%s\n", seconds / 60, seconds % 60, player == 2 ? "                         " : "",
                text.c_str());
}
