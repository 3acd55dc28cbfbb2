#include "sim/entities/ResourceExtractor.h"

#include "base/Log.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"

namespace QvSim
{

namespace
{
constexpr int PeriodSeconds = 3;
} // namespace

ResourceExtractor::ResourceExtractor()
{
    CollisionRadius = Fixed::Ratio(1, 2);
    Body.OnHealthChanged = [this](const Damage& damage, int remainingHealth) {
        if (remainingHealth <= 0) {
            Geyser->AttachedExtractor = nullptr;
            Geyser->ReleaseCapture();
        }
        Notify(&IResourceExtractorListener::TookDamage, *this, damage, remainingHealth);
    };
}

void ResourceExtractor::Configure(const Config& config)
{
    _owner = config.Owner;
    Level = config.Level;
    Geyser = config.Geyser;
    Geyser->AttachExtractor(*this);
    Body.Configure(30 * Level + 50);
    _timerExtract = RepeatingTimer(PeriodSeconds);
    ResourcesGeneratedPerPeriod = Geyser->BaseResourceGenPerPeriod;
    ConstructionOperation.Start(config.BuildTimeSeconds,
                                [this] { Notify(&IResourceExtractorListener::ExtractorFinishedConstruction, *this); });
}

void ResourceExtractor::Update(Fixed deltaSeconds)
{
    if (!ConstructionOperation.IsComplete) {
        ConstructionOperation.Update(deltaSeconds);
        return;
    }
    if (!_timerExtract.Tick(deltaSeconds))
        return;
    for (SimPlayer* player : _owner->CurrentTeam->CurrentPlayers) {
        player->ReceiveEnergy(ResourcesGeneratedPerPeriod);
        Log::Detail("Give {0} resources to player {1}", ResourcesGeneratedPerPeriod, player->PlayerNumber);
    }
    Notify(&IResourceExtractorListener::GeneratedResources, *this, ResourcesGeneratedPerPeriod, *_owner);
}

} // namespace QvSim
