#include "sim/entities/ResourceGeyser.h"

#include "data/maps/UnreachablePlaces.h"

#include "sim/entities/ResourceExtractor.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

namespace
{
int ResourceGenPerPeriod(ResourcePatchAmount amount)
{
    switch (amount) {
    case ResourcePatchAmount::Small:
        return 2;
    case ResourcePatchAmount::Medium:
        return 4;
    case ResourcePatchAmount::Large:
    case ResourcePatchAmount::Infinite:
        return 6;
    }
    return 0;
}
} // namespace

void ResourceGeyser::Configure(const Config& config)
{
    Position = config.Position;
    AttachedExtractor = nullptr;
    Size = config.Amount;
    BaseResourceGenPerPeriod = ResourceGenPerPeriod(config.Amount);
    PositionId = config.PositionId;
    ConfigureCapture(config.InitialOwner, GeyserCaptureRadius, config.Position);
}

void ResourceGeyser::AttachExtractor(ResourceExtractor& extractor)
{
    extractor.Position = Position;
    AttachedExtractor = &extractor;
}

bool ResourceGeyser::CanBeCapturedBy(const SimTeam& team) const
{
    return !CapturingOwner || _world.Querier->Teams.GetIsBelligerent(team.TeamNumber, CapturingOwner->TeamNumber);
}

void ResourceGeyser::OnCaptured(SimTeam& team)
{
    Notify(&IResourceGeyserListener::Captured, *this, team);
}

void ResourceGeyser::OnReleased()
{
    Notify(&IResourceGeyserListener::Released, *this);
}

} // namespace QvSim
