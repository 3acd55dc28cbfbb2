#pragma once
#include "sim/components/AbilityInstances.h"
#include "sim/components/SimGorvald.h"
#include "sim/components/UnitUpgrades.h"
#include "sim/players/EncounterSetup.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/players/UnitBuildState.h"
#include "sim/state/State.h"

#include <deque>
#include <memory>
#include <optional>

namespace QvSim
{

class ISimAI;
class LocalSimCommandQueue;
class SimEventLog;
class SimTeam;

// What a player has reached with one slug kind of the loadout.
struct SlugKindProgress {
    explicit SlugKindProgress(const ISimSlugInstanceData& kind);

    const ISimSlugInstanceData* Kind;
    UnitBuildState BuildState;
    QvSim::UnitUpgrades Upgrades;

    using State = StateOf<&SlugKindProgress::Kind, &SlugKindProgress::BuildState, &SlugKindProgress::Upgrades>;
};

// A participant of the battle, human or computer, and all that outlives its single entities.
class SimPlayer
{
public:
    SimPlayer(const EncounterSetup::PlayerSetup& setup, SimEventLog& events);
    ~SimPlayer();

    const EncounterSetup::PlayerSetup Setup;
    const QvSim::PlayerNumber PlayerNumber;
    const SimPlayerLoadout& Loadout; // of the set-up
    SimTeam* CurrentTeam = nullptr;

    // Energy buys everything. Each change stands in the event log, so only tests set it past these operations.
    Fixed Energy;
    bool CanAfford(int amount) const { return Energy.Raw() >= std::int64_t{amount} << 16; }
    bool TrySpendEnergy(int amount); // changes nothing when there is less
    void ReceiveEnergy(int amount);
    void ActivateMPEnergyMultiplier(); // a computer opponent earns more once a human comes in by network

    std::deque<SlugKindProgress> SlugKinds; // in loadout order; special slugs have none
    SlugKindProgress* TryGetProgress(const ISimSlugInstanceData& kind);

    TrainedSlugPen SlugPen;
    std::optional<SimGorvald> Gorvald; // stays through the deaths of its body
    AbilityInstances Abilities;

    // A computer opponent acts through the queue alone; the host schedules what waits in it after each frame.
    std::unique_ptr<LocalSimCommandQueue> LocalCommandInterface;
    std::unique_ptr<ISimAI> AI;
    void EnableAIMode(std::unique_ptr<ISimAI> ai);
    void DisableAIMode();

private:
    SimEventLog& _events;
    Fixed _energyMultiplier = 1;

public:
    using State =
        StateOf<&SimPlayer::PlayerNumber, &SimPlayer::CurrentTeam, &SimPlayer::Energy, &SimPlayer::_energyMultiplier,
                &SimPlayer::SlugKinds, &SimPlayer::SlugPen, &SimPlayer::Gorvald, &SimPlayer::Abilities>;
};

} // namespace QvSim
