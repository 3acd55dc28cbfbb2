#include "hud/reminders/Lessons.h"

#include "arena/battle/FixUtil.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/buttons/UICombatUnitButton.h"
#include "hud/buttons/UIGorvaldAbilityButton.h"
#include "hud/buttons/UIMoveGorvaldHUDButton.h"
#include "hud/buttons/UISpawnSlugGroup.h"
#include "look/parts/KindName.h"
#include "sim/commands/IsOneOf.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <algorithm>

using namespace QvSim;
using Found = std::optional<Reminder>;

namespace
{
constexpr int PlentyOfEnergy = 70;
constexpr Fixed NearHome = 7;
constexpr float TowerHeight = 1.8f;
constexpr float NexusHeight = 2.7f, NexusRadius = 2.2f;
constexpr int EnoughToSend = 2;
constexpr int EnoughToAttack = 6;
constexpr int SlugTowersToBuild = 3;

Found TapAt(const char* prompt, const BaseEntity& what, float height = 0, float radius = 1.3f)
{
    return Reminder{.Prompt = prompt, .Place = FixUtil::ToVec3(what.Position), .Radius = radius, .Height = height};
}

template <class Entities>
bool HasAny(const Entities& entities)
{
    return entities.begin() != entities.end();
}
TeamNumber TeamOf(const Situation& now)
{
    return now.Player.CurrentTeam->TeamNumber;
}
const Nexus* HomeOf(const Situation& now)
{
    return now.Battle.Bases.TryGetNexus(TeamOf(now));
}

// Of the kind of which most slugs wait.
const UICombatUnitButton* FullestCard(const Situation& now)
{
    const UICombatUnitButton* fullest = nullptr;
    int most = 0;
    for (const auto& child : now.Hud.CombatUnits->Children())
        if (const auto* card = child->Get<UICombatUnitButton>()) {
            const int count = now.Player.SlugPen.GetSlugCount(card->SlugInstance->ResourceId);
            if (count > most) {
                most = count;
                fullest = card;
            }
        }
    return fullest;
}
Found SendSlugsTo(const Situation& now, const char* prompt, FixedVector2 place, float radius = 1.3f)
{
    const UICombatUnitButton* card = FullestCard(now);
    return card ? Found({.Prompt = prompt, .Card = &card->Object(), .Place = FixUtil::ToVec3(place), .Radius = radius})
                : Found();
}
// All that wait, if they are of several kinds.
Found SendAllTo(const Situation& now, const char* prompt, FixedVector2 place, float radius = 1.3f)
{
    Found reminder = SendSlugsTo(now, prompt, place, radius);
    for (const auto& all : now.Hud.AllSlugs->Children())
        if (reminder && all->IsActive())
            reminder->Card = all.get();
    return reminder;
}
bool HasSlugsToSend(const Situation& now)
{
    return now.Player.SlugPen.CountSlugs() >= EnoughToSend;
}
bool IsPenFull(const Situation& now) // so that a tower stands idle
{
    return std::ranges::any_of(now.Player.SlugKinds, [&now](const SlugKindProgress& kind) {
        const int most = kind.BuildState.MaxTrainSize;
        return most > 0 && now.Player.SlugPen.GetSlugCount(kind.Kind->ResourceId) >= most;
    });
}

const TowerSlot* FreeSlot(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    const bool isRichEnough = std::ranges::any_of(
        now.Player.Loadout.Slugs.All, [&now](const auto& slug) { return now.Player.CanAfford(slug->TowerBuildCost); });
    return home && isRichEnough ? now.Battle.Bases.GetNearestTowerSlot(home->Position, TeamOf(now), {}, false)
                                : nullptr;
}
bool HasSlugTower(const Situation& now)
{
    return HasAny(now.Battle.Bases.GetUnitTowers(now.Player.PlayerNumber));
}
const UnitTower* TowerToUpgrade(const Situation& now, int highestRank)
{
    for (const UnitTower& tower : now.Battle.Bases.GetUnitTowers(now.Player.PlayerNumber))
        if (const auto* next = tower.Upgrades.NextUpgrade(); next && tower.ConstructionOperation.IsComplete &&
                                                             tower.Upgrades.NumLevelsUpgraded <= highestRank &&
                                                             now.Player.CanAfford(next->Cost))
            return &tower;
    return nullptr;
}

// ── What helps in need ──
const UnitAgent* EnemyAtHome(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    return home ? now.Battle.Units.TryGetNearestUnit(home->Position, FactionSpecifier::EnemiesOf(TeamOf(now)), NearHome)
                : nullptr;
}
Found Defend(const Situation& now)
{
    const UnitAgent* enemy = EnemyAtHome(now);
    return enemy ? SendAllTo(now, "advice_defend", enemy->Position) : Found();
}
Found BuildAgain(const Situation& now)
{
    const TowerSlot* slot = HasSlugTower(now) ? nullptr : FreeSlot(now);
    return slot ? TapAt("advice_build_again", *slot) : Found();
}
// Whoever still has slugs waiting then can meet it, and strike back.
bool IsBigAttackOnItsWay(const Situation& now)
{
    if (now.IsWarned)
        return true;
    const Nexus* home = HomeOf(now);
    const Nexus* enemy = now.Battle.Bases.GetEnemyNexus(TeamOf(now));
    if (!home || !enemy)
        return false;
    const Circle ourSide(home->Position, Distance(home->Position, enemy->Position) * Fixed::Ratio(2, 3));
    int foes = 0;
    for ([[maybe_unused]] const UnitAgent& foe :
         now.Battle.Units.GetAllUnitsWithin(ourSide, FactionSpecifier::EnemiesOf(TeamOf(now))))
        ++foes;
    return foes >= now.Player.SlugPen.CountSlugs();
}
Found SendWhenFull(const Situation& now)
{
    const Nexus* enemy = now.Battle.Bases.GetEnemyNexus(TeamOf(now));
    return enemy && IsPenFull(now) && now.Player.SlugPen.CountSlugs() >= EnoughToAttack && !IsBigAttackOnItsWay(now)
               ? SendAllTo(now, "advice_attack", enemy->Position, NexusRadius)
               : Found();
}
// The one that was built last, of several.
Found ChangeTower(const Situation& now)
{
    const UnitTower* last = nullptr;
    int towers = 0;
    for (const UnitTower& tower : now.Battle.Bases.GetUnitTowers(now.Player.PlayerNumber)) {
        last = &tower;
        ++towers;
    }
    return towers >= SlugTowersToBuild ? TapAt("advice_change_tower", *last, TowerHeight) : Found();
}
Found BuildDefense(const Situation& now)
{
    const bool canAfford = std::ranges::any_of(now.Player.Loadout.Buildings.All, [&now](const auto& tower) {
        return now.Player.CanAfford(tower->EnergyCost);
    });
    const auto ours = FactionSpecifier::AlliesOf(TeamOf(now));
    const bool isInNeed = IsUnderAttack(now);
    const bool isNext = now.Battle.Bases.GetNumUnitTowers(ours) >= (isInNeed ? 1 : 2) &&
                        now.Battle.Bases.GetNumDefenseTowers(ours) == 0;
    if (!canAfford || !isNext)
        return {};
    if (const TowerSlot* slot = FreeSlot(now))
        return TapAt("advice_build_defense", *slot);
    return isInNeed ? Found() : ChangeTower(now);
}
Found BuildMore(const Situation& now)
{
    const TowerSlot* slot = FreeSlot(now);
    if (slot && now.Player.Energy >= PlentyOfEnergy)
        return TapAt("advice_build_more", *slot);
    const bool isAlone = now.Battle.Bases.GetNumUnitTowers(FactionSpecifier::AlliesOf(TeamOf(now))) == 1;
    return slot && isAlone ? TapAt("build_slug_tower_multiple", *slot) : Found();
}
// ── What levels teach ──
Found BuildSlugTower(const Situation& now)
{
    const TowerSlot* slot = FreeSlot(now);
    if (!slot)
        return {};
    return TapAt(HasSlugTower(now) ? "build_slug_tower_multiple" : "build_slug_tower", *slot);
}
Found SpawnSlugs(const Situation& now)
{
    const Nexus* enemy = now.Battle.Bases.GetEnemyNexus(TeamOf(now));
    return enemy && HasSlugsToSend(now) ? SendSlugsTo(now, "spawn_slugs", enemy->Position, NexusRadius) : Found();
}
Found CaptureGeyser(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    const ResourceGeyser* geyser =
        home && HasSlugsToSend(now)
            ? now.Battle.Resources.TryGetNearestCapturableResourceGeyser(home->Position, now.Player)
            : nullptr;
    return geyser ? SendSlugsTo(now, "capture_geyser", geyser->Position) : Found();
}
Found CaptureSlot(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    const TowerSlot* slot = home && HasSlugsToSend(now)
                                ? now.Battle.Bases.GetNearestCapturableTowerSlot(home->Position, TeamOf(now), {}, false)
                                : nullptr;
    return slot ? SendSlugsTo(now, "capture_build_slot", slot->Position) : Found();
}
bool HasCaptured(const Situation& now)
{
    return CountSites(now.Battle, TeamOf(now)) > now.SitesAtStart;
}
Found BuildExtractor(const Situation& now)
{
    for (const ResourceGeyser& geyser : now.Battle.Resources.GetCapturedResourceGeysers(TeamOf(now)))
        if (!geyser.AttachedExtractor && now.Player.CanAfford(ResourceGeyser::ExtractorCost))
            return TapAt("build_extractor", geyser);
    return {};
}
Found BuildWorker(const Situation& now)
{
    const auto worker = now.Player.Loadout.WorkerData;
    for (const ResourcePatch& patch : now.Battle.Resources.GetResourcePatches(*now.Player.CurrentTeam))
        if (worker && now.Player.CanAfford(worker->WorkerSpawnCost) && patch.NumWorkers() < patch.MaxWorkers)
            return TapAt("build_worker", patch);
    return {};
}
Found UpgradeSlug(const Situation& now)
{
    const UnitTower* tower = TowerToUpgrade(now, 0);
    return tower ? TapAt("upgrade_slug", *tower, TowerHeight) : Found();
}
Found UpgradeNexus(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    const auto* next = home ? home->Upgrades.NextUpgrade() : nullptr;
    return next && now.Player.CanAfford(next->Cost) ? TapAt("upgrade_nexus", *home, NexusHeight, NexusRadius) : Found();
}
Found TrainSlugAt(const Situation& now, bool isIdle)
{
    for (const auto& child : now.Hud.CombatUnits->Children()) {
        const auto* card = child->Get<UICombatUnitButton>();
        if (!card)
            continue;
        const ISimSlugInstanceData& kind = *card->SlugInstance;
        for (const UnitTower& tower : now.Battle.Bases.GetUnitTowers(now.Player.PlayerNumber)) {
            if (&tower.SlugData() != &kind || !tower.CanQueueSlugToTrain() || (isIdle && tower.Queue.IsTraining) ||
                !now.Player.CanAfford(kind.SlugSpawnCost))
                continue;
            const SceneObject& group = now.Hud.TrainSlugs->Object();
            if (group.IsActive())
                return Reminder{.Prompt = "train_slug_here", .Card = group.Children().front().get()};
            return Reminder{.Prompt = "train_slug", .Name = NameOf(kind), .Card = child.get()};
        }
    }
    return {};
}
Found TrainSlug(const Situation& now)
{
    return TrainSlugAt(now, true);
}
// Where it does something now: on enemies near the own base, or on one's own slugs in a crowd.
Found UseAbility(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    for (const UIGorvaldAbilityButton* button : now.Hud.AbilityButtons()) {
        const auto& dispenser = button->AbilityData->AreaEffectDispenser;
        if (!home || !dispenser || !button->CanUse())
            continue;
        const bool isAttack = dispenser->Factions == FactionFilterFlags::Enemies;
        const auto whom = FactionSpecifier::FromTeam(TeamOf(now), dispenser->Factions);
        if (const UnitAgent* slug = now.Battle.Units.TryGetNearestUnit(home->Position, whom))
            return Reminder{.Prompt = isAttack ? "use_ability" : "use_ability_friends",
                            .Name = NameOf(*button->AbilityData),
                            .Card = &button->Object(),
                            .Place = FixUtil::ToVec3(slug->Position)};
    }
    return {};
}
Found MoveGorvald(const Situation& now)
{
    const Nexus* home = HomeOf(now);
    const UIMoveGorvaldHUDButton* button = now.Hud.MoveGorvaldButton();
    const int slots = now.Battle.Bases.GetNumTowerSlots(FactionSpecifier::AlliesOf(TeamOf(now)));
    if (!home || !button || !button->CanUse() || slots < 3 || !HasSlugsToSend(now))
        return {};
    const auto farthest = [&](std::optional<bool> hasTower) {
        return now.Battle.Bases.GetFarthestTowerSlot(home->Position, TeamOf(now), {}, hasTower);
    };
    const TowerSlot* free = farthest(false);
    const TowerSlot* slot = free ? free : farthest({});
    return slot ? Found({.Prompt = free ? "use_move_gorvald_world" : "use_move_gorvald",
                         .Card = &button->Object(),
                         .Place = FixUtil::ToVec3(slot->Position)})
                : Found();
}

Found Spend(const Situation& now)
{
    if (now.Player.Energy < PlentyOfEnergy)
        return {};
    if (Found income = UpgradeNexus(now); income && now.Player.Energy < 2 * PlentyOfEnergy) // else there is enough
        return income;
    if (const UnitTower* tower = TowerToUpgrade(now, 99))
        return TapAt("advice_improve_tower", *tower, TowerHeight);
    if (Found slugs = TrainSlug(now))
        return slugs;
    if (!IsBigAttackOnItsWay(now)) // room for another tower
        if (Found slot = CaptureSlot(now))
            return slot;
    return TrainSlugAt(now, false); // orders wait at the tower
}

template <class... Orders>
constexpr auto Is = IsOneOf<Orders...>;

constexpr Lesson Lessons[] = {
    {nullptr, Defend, Is<SimCommand_SpawnUnitGroup>, {}, 1, 3, true},
    {nullptr, BuildAgain, Is<SimCommand_BuildUnitTower>, {}, 1, 12, true},
    {nullptr, BuildDefense, Is<SimCommand_BuildDefenseTower>, {}, 1, 4, true},
    {"spawn_slugs", SpawnSlugs, Is<SimCommand_SpawnUnitGroup>},
    {"build_slug_tower", BuildSlugTower, Is<SimCommand_BuildUnitTower>, {}, SlugTowersToBuild, 0, true},
    {nullptr, BuildMore, Is<SimCommand_BuildUnitTower, SimCommand_BuildDefenseTower>, {}, 1, 5, true},
    {"build_worker", BuildWorker, Is<SimCommand_BuildWorker>},
    {"capture_geyser", CaptureGeyser, Is<SimCommand_SpawnUnitGroup>, HasCaptured},
    {"build_extractor", BuildExtractor, Is<SimCommand_BuildExtractor>},
    {"capture_build_slot", CaptureSlot, Is<SimCommand_SpawnUnitGroup>, HasCaptured},
    {nullptr, SendWhenFull, Is<SimCommand_SpawnUnitGroup>, {}, 1, 8},
    {"use_ability", UseAbility, Is<SimCommand_UseGorvaldAbility>, {}, 1, 0, true},
    {"upgrade_slug", UpgradeSlug, Is<SimCommand_UpgradeSlug>},
    {"upgrade_nexus", UpgradeNexus, Is<SimCommand_UpgradeResourceNexus>},
    {"train_slug", TrainSlug, Is<SimCommand_QueueUnitToTrain>},
    {"use_move_gorvald", MoveGorvald, Is<SimCommand_MoveGorvald>},
    {nullptr,
     Spend,
     Is<SimCommand_UpgradeResourceNexus, SimCommand_UpgradeSlug, SimCommand_SpawnUnitGroup,
        SimCommand_QueueUnitToTrain>,
     {},
     1,
     5},
};
} // namespace

bool IsUnderAttack(const Situation& now)
{
    return EnemyAtHome(now) != nullptr;
}

int CountSites(const GameQuerier& battle, TeamNumber team)
{
    int sites = battle.Bases.GetNumTowerSlots(FactionSpecifier::AlliesOf(team));
    for ([[maybe_unused]] const ResourceGeyser& geyser : battle.Resources.GetCapturedResourceGeysers(team))
        ++sites;
    return sites;
}

std::span<const Lesson> AllLessons()
{
    return Lessons;
}
