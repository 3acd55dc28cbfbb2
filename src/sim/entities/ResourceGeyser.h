#pragma once
#include "data/maps/MapObjectData.h"
#include "sim/components/Capturable.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

#include <string>

namespace QvSim
{

class ResourceExtractor;
class ResourceGeyser;
class SimWorld;

class IResourceGeyserListener
{
public:
    virtual ~IResourceGeyserListener() = default;
    virtual void Captured(ResourceGeyser& geyser, SimTeam& newOwner) = 0;
    virtual void Released(ResourceGeyser& geyser) = 0;
};

// A resource site of the map. Whoever captures it gets an extractor there, which pays energy once it is built.
class ResourceGeyser final : public ListenableEntity<IResourceGeyserListener>, public ICapturableEntity
{
public:
    static constexpr std::uint16_t TypeId = 4;
    static constexpr int PoolSize = 32;
    static constexpr int ExtractorCost = 40;
    static constexpr int ExtractorBuildTime = 12; // seconds

    struct Config {
        FixedVector2 Position;
        ResourcePatchAmount Amount = {};
        SimTeam* InitialOwner = nullptr;
        std::string PositionId;
        bool MultiplayerOnly = false;

        bool operator==(const Config&) const = default;
    };

    explicit ResourceGeyser(SimWorld& world) : _world(world) {}
    void Configure(const Config& config);

    ResourceExtractor* AttachedExtractor = nullptr; // the newest; an older one may stand there still
    void AttachExtractor(ResourceExtractor& extractor);
    int BaseResourceGenPerPeriod = 0;
    ResourcePatchAmount Size = {};
    std::string PositionId;

    OwnerInfo Owner() const override { return OwnerInfo(CapturingOwner); }
    ICapturableEntity* AsCapturable() override { return this; }
    // Anybody takes a free one; a held one falls to foes of its holder alone.
    bool CanBeCapturedBy(const SimTeam& team) const override;

private:
    void OnCaptured(SimTeam& team) override;
    void OnReleased() override;

    SimWorld& _world;

public:
    using State = StateAfter<ICapturableEntity, &ResourceGeyser::AttachedExtractor>;
};

} // namespace QvSim
