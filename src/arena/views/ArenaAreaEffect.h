#pragma once
#include "arena/views/PlainView.h"
#include "engine/container/Template.h"

namespace QvSim
{
class EffectDispenser;
}

// The look of an area that works on slugs.
class ArenaAreaEffect final : public PlainView
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Finish(); // plays out and destroys itself

private:
    const QvSim::EffectDispenser* _dispenser = nullptr;
};
Template ArenaAreaEffectTemplate();
