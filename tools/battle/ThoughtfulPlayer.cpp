#include "ThoughtfulPlayer.h"

#include "Strength.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/PlayerList.h"

#include <algorithm>
#include <map>

using namespace QvSim;

namespace
{
constexpr int Everywhere = 1000;
constexpr int SecondsBetweenCaptures = 12;

bool Beats(const std::string& kind, const std::string& foe)
{
    static const std::map<std::string, std::vector<std::string>> Answers{
        {"slug_dotling", {"slug_sporecap", "slug_cinder", "slug_sparkplug", "unit_cat_infantry"}},
        {"slug_zoomer", {"slug_boulderback", "slug_frostbell", "unit_cat_infantry", "slug_cinder"}},
        {"slug_boulderback", {"slug_needler", "slug_cinder", "slug_zoomer"}},
        {"slug_grumbler", {"slug_needler", "slug_cinder", "slug_zoomer"}},
        {"slug_needler", {"slug_zoomer", "slug_dotling"}},
        {"slug_frostbell", {"slug_zoomer", "slug_needler"}},
        {"slug_sporecap", {"slug_zoomer", "slug_boulderback"}},
        {"slug_cinder", {"slug_zoomer", "slug_needler", "slug_boulderback"}},
        {"slug_mender", {"slug_zoomer", "slug_needler"}}};
    const auto answers = Answers.find(foe);
    return answers != Answers.end() && std::ranges::find(answers->second, kind) != answers->second.end();
}
} // namespace

void ThoughtfulPlayer::Act()
{
    Defend() || Build() || ImproveIncome() || Capture() || Attack() || ImproveTower() || Train(10);
}

const UnitAgent* ThoughtfulPlayer::FindThreat()
{
    if (const UnitAgent* foe = Units().TryGetNearestUnit(Home().Position, Foes(), Fixed(9)))
        return foe;
    for (const TowerSlot& slot : Bases().GetTowerSlots(Ours(), true))
        if (const UnitAgent* foe = Units().TryGetNearestUnit(slot.Position, Foes(), Fixed(5)))
            return foe;
    return nullptr;
}

const UnitAgent* ThoughtfulPlayer::FindFoeOfOurSlugs()
{
    for (const UnitAgent& slug : Units().GetAllUnitsWithin(Circle({}, Everywhere), Ours()))
        if (const UnitAgent* foe = Units().TryGetNearestUnit(slug.Position, Foes(), Fixed(3)))
            return foe;
    return nullptr;
}

bool ThoughtfulPlayer::CastAtCrowd(FixedVector2 place)
{
    int foes = 0;
    for ([[maybe_unused]] const UnitAgent& foe : Units().GetAllUnitsWithin(Circle(place, 3), Foes()))
        ++foes;
    if (foes < 3)
        return false;
    const UnitAgent* friendly = Units().TryGetNearestUnit(place, Ours(), Fixed(4));
    for (const GorvaldAbility& ability : Player->Abilities.All) {
        const auto& dispenser = ability.AbilityData->AreaEffectDispenser;
        if (!dispenser)
            continue;
        const bool harms = dispenser->StatusEffect.Tags == StatusEffectTags::Debuff;
        if (harms ? Cast(ability, place) : friendly && Cast(ability, friendly->Position)) {
            NextOrderAt = Clock + 1;
            return true;
        }
    }
    return false;
}

bool ThoughtfulPlayer::Defend()
{
    const UnitAgent* foe = FindThreat();
    if (!foe) {
        const UnitAgent* rival = FindFoeOfOurSlugs();
        return rival && Player->Energy > 30 && CastAtCrowd(rival->Position);
    }
    if (CastAtCrowd(foe->Position))
        return true;
    const Circle there(foe->Position, 5);
    const double theirs = StrengthOnField(*World, Foes(), there);
    const double ours = StrengthOnField(*World, Ours(), there);
    if (ours >= theirs * 1.2)
        return false;
    const bool isEnough = ours + StrengthInPen(*Player) > theirs * 0.8;
    const bool isLate = Distance(foe->Position, Home().Position) < 5;
    return !Player->SlugPen.IsEmpty() && (isEnough || isLate) ? Send(WaypointTargetData(foe->Position)) : Train(0);
}

bool ThoughtfulPlayer::Build()
{
    const TowerSlot* slot = Bases().GetFarthestTowerSlot(Home().Position, Team(), {}, false);
    if (!slot)
        return false;
    const int towers = Bases().GetNumUnitTowers(Ours());
    const bool needsDefense = towers >= 3 && Bases().GetNumDefenseTowers(Ours()) == 0 && FindThreat();
    if (needsDefense && Player->Loadout.Buildings.Count() > 0)
        return BuildDefense(*slot);
    const ISimSlugInstanceData* kind = FindBestKind();
    if (!kind)
        return false;
    if (Player->Energy < kind->TowerBuildCost)
        return towers < 3; // saves up for the first ones
    return Order(SimCommand_BuildUnitTower{{}, slot->Ref.GlobalId, kind->ResourceId});
}

bool ThoughtfulPlayer::BuildDefense(const TowerSlot& slot)
{
    const ISimBuildingInstanceData& kind = Player->Loadout.Buildings[0];
    return Player->Energy >= kind.EnergyCost &&
           Order(SimCommand_BuildDefenseTower{{}, slot.Ref.GlobalId, kind.ResourceId});
}

// The strongest for the time it takes, rather one that beats what the enemy has, and rather one that it has not yet.
const ISimSlugInstanceData* ThoughtfulPlayer::FindBestKind()
{
    std::map<std::string, int> owned, foes;
    int allFoes = 1;
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber))
        ++owned[tower.ResId()];
    for (const UnitAgent& foe : Units().GetAllUnitsWithin(Circle({}, Everywhere), Foes())) {
        ++foes[foe.Data->ResourceId];
        ++allFoes;
    }
    const auto worth = [&](const ISimSlugInstanceData& kind) {
        const bool isHelper = kind.Archetype == Data::UnitArchetypeType::CasterHealer ||
                              kind.Archetype == Data::UnitArchetypeType::CasterBuffer;
        double sum = StrengthOf(kind.SelfStats, kind.SelfStats.MaxHealth.CombinedValue()) /
                         std::max(2.0, kind.BuildTime.ToDouble()) -
                     2.0 * owned[kind.ResourceId] - (isHelper ? 2 : 0);
        for (const auto& [foe, count] : foes)
            sum += Beats(kind.ResourceId, foe) ? 2.0 * count / allFoes : 0;
        return sum;
    };
    const ISimSlugInstanceData* best = nullptr;
    for (const auto& kind : Player->Loadout.Slugs.All)
        if (!best || worth(*kind) > worth(*best))
            best = kind.get();
    return best;
}

bool ThoughtfulPlayer::ImproveIncome()
{
    const auto* next = Home().Upgrades.NextUpgrade();
    return next && Bases().GetNumUnitTowers(Ours()) > next->Rank && Player->Energy >= next->Cost &&
           Order(SimCommand_UpgradeResourceNexus{{}, Home().Ref.GlobalId});
}

bool ThoughtfulPlayer::Capture()
{
    if (Player->SlugPen.CountSlugs() < 3 || Clock <= _capturedAt + SecondsBetweenCaptures)
        return false;
    const Fixed reach = Distance(Home().Position, EnemyNexus()) * Fixed::Ratio(7, 10);
    const auto canBeTaken = [&](const BaseEntity& place) {
        return StrengthOnField(*World, Foes(), Circle(place.Position, 5)) < StrengthInPen(*Player) &&
               StrengthOnField(*World, Ours(), Circle(place.Position, 3)) == 0;
    };
    const BaseEntity* prize =
        World->Querier->Resources.TryGetNearestCapturableResourceGeyser(Home().Position, *Player, reach, canBeTaken);
    if (!prize)
        prize = Bases().GetNearestCapturableTowerSlot(Home().Position, Team(), reach, false);
    if (!prize || !canBeTaken(*prize))
        return false;
    _capturedAt = Clock;
    return Send(WaypointTargetData(prize->Ref.GlobalId));
}

bool ThoughtfulPlayer::Attack()
{
    const int count = Player->SlugPen.CountSlugs();
    if (count < 5)
        return false;
    const double ours = StrengthOnField(*World, Ours()) + StrengthInPen(*Player);
    const double theirs = StrengthOnField(*World, Foes()) + StrengthInPen(*World->Players->TryGetPlayer(2));
    const bool isFull = count >= 3 * Bases().GetNumUnitTowers(Ours());
    return ours >= theirs * (isFull ? 1 : 1.3) && StormNexus();
}

bool ThoughtfulPlayer::ImproveTower()
{
    const UnitTower* cheapest = nullptr;
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber))
        if (const auto* next = tower.Upgrades.NextUpgrade();
            next && (!cheapest || next->Cost < cheapest->Upgrades.NextUpgrade()->Cost))
            cheapest = &tower;
    return cheapest && Player->Energy >= cheapest->Upgrades.NextUpgrade()->Cost && Below(2) == 0 &&
           Order(SimCommand_UpgradeSlug{{}, cheapest->Ref.GlobalId});
}

bool ThoughtfulPlayer::Train(int energyToKeep)
{
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber))
        if (tower.CanQueueSlugToTrain() && tower.Queue.NumQueued < 2 &&
            Player->Energy >= tower.SlugData().SlugSpawnCost + energyToKeep)
            return Order(SimCommand_QueueUnitToTrain{{}, tower.Ref.GlobalId});
    return false;
}
