#pragma once
#include "sim/components/Destructible.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

class ResourceExtractor;
class ResourceGeyser;

class IResourceExtractorListener
{
public:
    virtual ~IResourceExtractorListener() = default;
    virtual void ExtractorFinishedConstruction(ResourceExtractor& extractor) = 0;
    virtual void TookDamage(ResourceExtractor& extractor, const Damage& damage, int remainingHealth) = 0;
    virtual void GeneratedResources(ResourceExtractor& extractor, int amount, SimPlayer& forPlayer) = 0;
};

// Stands on a geyser and pays every player of its owner's team. When it falls, the geyser is nobody's.
class ResourceExtractor final : public ListenableEntity<IResourceExtractorListener>, public IDestructibleEntity
{
public:
    static constexpr std::uint16_t TypeId = 19;
    static constexpr int PoolSize = 32;

    struct Config {
        SimPlayer* Owner = nullptr;
        ResourceGeyser* Geyser = nullptr;
        int Level = 1;
        Fixed BuildTimeSeconds;
    };

    ResourceExtractor();
    void Configure(const Config& config);
    void Update(Fixed deltaSeconds);

    ResourceGeyser* Geyser = nullptr;
    int Level = 1;
    int ResourcesGeneratedPerPeriod = 0;
    TimedOperation ConstructionOperation;

    OwnerInfo Owner() const override { return OwnerInfo(_owner); }
    IDestructibleEntity* AsDestructible() override { return this; }

private:
    SimPlayer* _owner = nullptr;
    RepeatingTimer _timerExtract;

public:
    using State = StateAfter<IDestructibleEntity, &ResourceExtractor::Geyser, &ResourceExtractor::Level,
                             &ResourceExtractor::ResourcesGeneratedPerPeriod, &ResourceExtractor::ConstructionOperation,
                             &ResourceExtractor::_owner, &ResourceExtractor::_timerExtract>;
};

} // namespace QvSim
