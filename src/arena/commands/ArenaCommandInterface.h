#pragma once
#include "arena/commands/ArenaEvent_SlugPenSpawned.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/container/Injectable.h"
#include "engine/math/Vector3.h"
#include "reactive/Subject.h"
#include "sim/entities/EntityRef.h"
#include "sim/players/PlayerNumber.h"

#include <string>

namespace Data
{
struct UnitAgentData;
}
namespace QvSim
{
class DefenseTower;
class Gorvald;
class Nexus;
class ResourceGeyser;
class ResourcePatch;
class SimWorld;
class TowerSlot;
class UnitTower;
} // namespace QvSim
class ArenaPlayer;
class ArenaTeamManager;

// Where buttons, menus and fingers give the local player's orders. What the battle would refuse now is not ordered, and
// neither is a tower on a slot that is kept for a partner. Nothing is changed or spent here: the battle checks again
// when the order acts. Each operation answers whether the order was given.
class ArenaCommandInterface final : public Injectable
{
public:
    void Inject(Container& services) override;

    ArenaPlayer* ActiveLocalPlayer() const;

    static bool MayBuildOn(const QvSim::TowerSlot& slot, const ArenaPlayer& player, const QvSim::SimWorld& world);
    bool BuildSlugTower(const QvSim::TowerSlot& slot, const Data::UnitAgentData& slug);
    bool BuildDefenseTower(const QvSim::TowerSlot& slot, const std::string& buildingId);
    bool BuildWorker(const QvSim::ResourcePatch& patch);
    bool BuildExtractor(const QvSim::ResourceGeyser& geyser);
    bool SellSlugTower(const QvSim::UnitTower& tower);
    bool SellDefenseTower(const QvSim::DefenseTower& tower);
    bool UpgradeSlug(const QvSim::UnitTower& tower);
    bool UpgradeDefenseTower(const QvSim::DefenseTower& tower);
    bool UpgradeResourceNexus(const QvSim::Nexus& nexus);
    bool QueueSlugToTrain(const QvSim::UnitTower& tower);

    // Sends the trained slugs of a kind, or all of them without an id, to a place or to capture something.
    bool SpawnTrainedSlugs(const Vector3& target, const std::string& slugId = {});
    bool SpawnTrainedSlugs(QvSim::EntityRef capturable, const std::string& slugId = {});
    bool SendTrainedSlugsToAttack(const QvSim::Nexus& enemy, const std::string& slugId = {});

    bool UseGorvaldAbility(const std::string& abilityId, const Vector3& target);
    bool MoveGorvald(const QvSim::TowerSlot& slot, const QvSim::Gorvald& gorvald); // not where one stands already
    static bool HasGorvald(const QvSim::TowerSlot& slot, const QvSim::SimWorld& world);
    bool MoveGorvaldToNexus(const QvSim::Gorvald& gorvald);

    // --- For battles by network. A device's player has a number there, and one in the battle, for whom the order is.
    bool SpawnNetworkPlayer(int networkPlayerNumber); // for the local player
    bool DespawnNetworkPlayer(int networkPlayerNumber, QvSim::PlayerNumber player);
    bool ConvertPlayerToAI(int networkPlayerNumber, QvSim::PlayerNumber player, int aiStrategyIndex);
    bool RevertAIToPlayer(int networkPlayerNumber, QvSim::PlayerNumber player);

private:
    bool SpawnTrainedSlugs(const QvSim::WaypointTargetData& target, const std::string& slugId);
    template <class Command>
    bool Issue(Command command);
    template <class Command>
    bool IssueFor(QvSim::SimPlayer* player, Command command);
    template <class Command>
    bool IssueBuild(const QvSim::TowerSlot& slot, int cost, Command command);
    template <class Command>
    bool IssueSale(QvSim::EntityRef tower, Command command);
    template <class Command>
    bool IssueAbout(int networkPlayerNumber, QvSim::PlayerNumber player, Command command);

    QvSim::SimWorld* _world = nullptr;
    QvSim::EntityRef _soldTower; // the last one
    ArenaTeamManager* _arenaTeamManager = nullptr;
    Subject<UnscheduledLocalCommand>* _unscheduledLocalCommands = nullptr;
    Subject<ArenaEvent_SlugPenSpawned>* _slugPenSpawned = nullptr;
};
