#pragma once
#include "arena/views/PlainView.h"
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/ui/PointerHandlers.h"

namespace QvSim
{
class Nexus;
}

// A team's nexus.
class ArenaNexus final : public PlainView, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::Nexus& Nexus() const { return *_nexus; }
    void TakeDamage(const QvSim::Damage& damage);
    void FinishedUpgrade(int newRank);
    void DoDestroy(); // plays its fall; what is left stays until the scene ends

private:
    const QvSim::Nexus* _nexus = nullptr;
};
Template ArenaNexusTemplate();
