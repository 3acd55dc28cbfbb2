#pragma once
#include "engine/container/Template.h"
#include "engine/draw/WorldRenderer.h"
#include "sim/pathing/NavPath.h"

#include <vector>

class Clock;

// Shows for a moment where a group is going: footprints that run along the way to a mark at its end.
class ArenaVisualizedNavPath final : public WorldRenderer
{
public:
    ArenaVisualizedNavPath();
    void Inject(Container& services) override;
    void Configure(const QvSim::Nav::NavPath& path, bool isAIDebug); // which is red

    void Update() override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    const Clock* _clock = nullptr;
    PicturePtr _dot;
    PicturePtr _end;
    std::vector<Vector3> _dots;
    float _age = 0;
};
Template ArenaVisualizedNavPathTemplate();
