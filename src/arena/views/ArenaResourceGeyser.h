#pragma once
#include "arena/views/IArenaCapturable.h"
#include "arena/views/PlainView.h"
#include "engine/container/Template.h"

namespace QvSim
{
class ResourceGeyser;
class SimTeam;
} // namespace QvSim

// A resource site that slugs capture.
class ArenaResourceGeyser final : public PlainView, public IArenaCapturable
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::ResourceGeyser& Geyser() const { return *_geyser; }
    QvSim::EntityRef CapturableRef() const override;
    void CapturedBy(const QvSim::SimTeam* team); // none: it was released

private:
    const QvSim::ResourceGeyser* _geyser = nullptr;
};
Template ArenaResourceGeyserTemplate();
