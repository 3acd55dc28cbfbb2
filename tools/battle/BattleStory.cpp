#include "BattleStory.h"

#include "base/Text.h"
#include "data/ContentFolder.h"
#include "data/stories/StoryScript.h"
#include "sim/ai/AITask.h"
#include "sim/ai/AutonomousAIv1.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/events/VisitEvent.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"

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

std::string BattleStory::WordsOf(const std::string& storyId) const
{
    std::string words;
    if (const auto script = Data::ReadStoryScript(_content.Read("Stories/" + storyId)))
        for (const Data::StoryStep& step : script->Steps)
            if (step.Kind == Data::StoryStep::Kind::Says)
                words += (words.empty() ? "" : " ") + step.Words;
    return words;
}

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

void BattleStory::Tell(const SimEvent& happened)
{
    const auto tellTower = [this](const char* what, const auto& tower) {
        Line(PlayerOf(tower), what + tower.ResId() + " at " + tower.Slot().PositionId);
    };
    VisitEvent(
        happened, [&](const SlugTowerSpawnedEvent& event) { tellTower("builds ", *event.Tower); },
        [&](const DefenseTowerSpawnedEvent& event) { tellTower("builds ", *event.Tower); },
        [&](const SlugTowerDestroyedEvent& event) { tellTower("LOSES ", *event.Tower); },
        [&](const DefenseTowerDestroyedEvent& event) { tellTower("LOSES ", *event.Tower); },
        [&](const TowerUpgradeResearchedEvent& event) {
            // Each tower of the kind tells of it, and each new one again.
            int& told = _ranks[{PlayerOf(*event.Tower), event.Tower->ResId()}];
            if (std::exchange(told, std::max(told, event.NewRank)) < event.NewRank)
                Line(PlayerOf(*event.Tower), Format("improves {0} to {1}", event.Tower->ResId(), event.NewRank));
        },
        [&](const NexusUpgradeResourceResearchedEvent& event) {
            Line(PlayerOf(*event.Nexus), Format("earns more: {0}", event.Rank));
        },
        [&](const BuildSlotCapturedEvent& event) {
            Line(event.NewOwner->TeamNumber.Value, "captures " + event.Slot->PositionId);
        },
        [&](const ResourceGeyserCapturedEvent& event) {
            Line(event.NewOwner->TeamNumber.Value, "captures " + event.Geyser->PositionId);
        },
        [&](const GroupSpawnedEvent& event) {
            const auto behaviour = event.Group->GroupBehaviour;
            const bool stays =
                behaviour == ScriptedUnitBehaviourType::Idle || behaviour == ScriptedUnitBehaviourType::Guard;
            Line(PlayerOf(*event.Group), (stays ? "posts" : "sends") + MembersOf(*event.Group));
        },
        [&](const GorvaldDespawnedEvent& event) { Line(event.Owner->PlayerNumber.Value, "LOSES the Gorvald"); },
        [&](const DialogueEvent& event) { Line(2, Format("says \"{0}\"", WordsOf(event.Text))); },
        [&](const SlugDestroyedEvent& event) { ++_lost[PlayerOf(*event.Unit)]; },
        [&](const NexusTookDamageEvent& event) {
            const int player = PlayerOf(*event.Nexus);
            const int maxHealth = event.Nexus->Body.MaxHealth;
            const int tenths = (10 * event.NewTotal + maxHealth - 1) / maxHealth;
            if (const auto [told, isFirst] = _nexusTenths.try_emplace(player, 10); tenths < told->second) {
                told->second = tenths;
                Line(player, Format("has a nexus of {0} %", 10 * tenths));
            }
        },
        [](const SimEvent&) {});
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
