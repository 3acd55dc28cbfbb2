/*
 * Holds a player's energy, his progress per slug kind and the means by which a computer steers
 * him. Spending and receiving change the energy first and then log the event with the new balance.
 * Energy is fixed point with 16 fractional bits, so 100 is stored as 100 << 16; sums and products
 * are formed in 64 bits and capped before they are narrowed.
 */
#include "sim/players/SimPlayer.h"

#include "sim/ai/ISimAI.h"
#include "sim/commands/LocalSimCommandQueue.h"
#include "sim/events/PlayerEvents.h"
#include "sim/events/SimEventLog.h"
#include "sim/kinds/ISimSlugInstanceData.h"

#include <algorithm>

namespace QvSim
{

namespace
{
// Energy has an end; income beyond it is lost rather than turned into debt.
Fixed SaturatedEnergy(std::int64_t raw)
{
    return Fixed::FromRaw(static_cast<std::int32_t>(std::min<std::int64_t>(raw, Fixed::Max().Raw())));
}
} // namespace

SlugKindProgress::SlugKindProgress(const ISimSlugInstanceData& kind) : Kind(&kind), BuildState(kind)
{
    Upgrades.Configure(kind);
}

// Loadout refers to the player's own copy of the set-up, not to the argument, so the caller's may
// go away. Setup must stay declared before it.
SimPlayer::SimPlayer(const EncounterSetup::PlayerSetup& setup, SimEventLog& events)
    : Setup(setup),
      PlayerNumber(setup.PlayerNumber),
      Loadout(Setup.Loadout),
      Energy(SaturatedEnergy(std::int64_t{setup.StartingPlayerConditions.StartingEnergy} << 16)),
      _events(events)
{
    for (const auto& kind : Loadout.Slugs.All)
        SlugKinds.emplace_back(*kind);
    if (Setup.Type == PlayerType::AI)
        LocalCommandInterface = std::make_unique<LocalSimCommandQueue>();
}

SimPlayer::~SimPlayer() = default;

bool SimPlayer::TrySpendEnergy(int amount)
{
    if (!CanAfford(amount))
        return false;
    Energy -= amount;
    _events.Add(EnergySpentEvent(PlayerNumber.Value, amount, Energy));
    return true;
}

void SimPlayer::ReceiveEnergy(int amount)
{
    // The whole amount times a raw multiplier is already a raw value: 10 at 1.5 gives 10 * 98304 =
    // 983040, which is 15. The event reports these 15, even if the cap below swallows part of
    // them.
    const Fixed received = SaturatedEnergy((std::int64_t{amount} * _energyMultiplier.Raw()));
    Energy = SaturatedEnergy(std::int64_t{Energy.Raw()} + received.Raw());
    _events.Add(EnergyReceivedEvent(PlayerNumber.Value, received, Energy));
}

void SimPlayer::ActivateMPEnergyMultiplier()
{
    // Sets the factor rather than multiplying it, so repeated calls do not add up.
    if (Setup.Type == PlayerType::AI)
        _energyMultiplier = Setup.StartingPlayerConditions.MultiplayerEnergyMultiplier;
}

SlugKindProgress* SimPlayer::TryGetProgress(const ISimSlugInstanceData& kind)
{
    // Compares addresses, not resource ids: an equal kind held in another object is not found.
    const auto place = std::ranges::find(SlugKinds, &kind, &SlugKindProgress::Kind);
    return place == SlugKinds.end() ? nullptr : &*place;
}

void SimPlayer::EnableAIMode(std::unique_ptr<ISimAI> ai)
{
    // A queue that exists already is kept, along with the orders waiting in it.
    if (!LocalCommandInterface)
        LocalCommandInterface = std::make_unique<LocalSimCommandQueue>();
    AI = std::move(ai);
}

void SimPlayer::DisableAIMode()
{
    AI.reset();
    LocalCommandInterface.reset();
}

} // namespace QvSim
