#pragma once
#include "engine/draw/WorldRenderer.h"

#include <vector>

class ArenaAssetLibrary;
namespace QvSim
{
class UnitAgent;
}

// A row of icons above a slug for what it suffers or enjoys: the oldest ones, as many as find room.
class ArenaUnitStatusEffects final : public WorldRenderer
{
public:
    ArenaUnitStatusEffects() { Layer = WorldLayer::Above; }

    void Inject(Container& services) override;
    void Configure(const QvSim::UnitAgent& unit);
    void Refresh(); // after each change of its effects
    void HideOnDeath();

    bool Draw(DrawList& list, const CameraView& view) override;

private:
    const ArenaAssetLibrary* _assets = nullptr;
    const QvSim::UnitAgent* _unit = nullptr;
    std::vector<PicturePtr> _icons;
};
