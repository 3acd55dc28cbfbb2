#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"

namespace QvSim
{
struct GorvaldArea;
}

// A place where a Gorvald can stand.
class ArenaGorvaldArea final : public Component
{
public:
    void Inject(Container& services) override;

    const QvSim::GorvaldArea& GorvaldArea() const { return *_area; }

private:
    const QvSim::GorvaldArea* _area = nullptr;
};
Template ArenaGorvaldAreaTemplate();
