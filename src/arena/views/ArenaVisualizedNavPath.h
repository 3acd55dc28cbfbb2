#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "sim/pathing/NavPath.h"

// Shows for a moment where a group is going.
class ArenaVisualizedNavPath final : public Component
{
public:
    void Configure(const QvSim::Nav::NavPath& path, bool isAIDebug);
    void Update() override;

private:
    float _timerExpire = 3;
};
Template ArenaVisualizedNavPathTemplate();
