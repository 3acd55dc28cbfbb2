#pragma once
#include "engine/draw/WorldRenderer.h"

#include <vector>

class ArenaAssetLibrary;
class Nearness;
namespace QvSim
{
class UnitAgent;
}

// A row of icons above a slug for what it suffers or enjoys: the oldest ones, as many as find room. From afar each
// shows only when it begins.
class ArenaUnitStatusEffects final : public WorldRenderer
{
public:
    ArenaUnitStatusEffects() { Layer = WorldLayer::Above; }

    void Inject(Container& services) override;
    void Configure(const QvSim::UnitAgent& unit);
    void Refresh(); // after each change of its effects
    void HideOnDeath();

    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    struct Icon {
        PicturePtr Picture;
        float Age = 0; // in seconds
    };

    const ArenaAssetLibrary* _assets = nullptr;
    const Nearness* _nearness = nullptr;
    const QvSim::UnitAgent* _unit = nullptr;
    std::vector<Icon> _icons;
    std::vector<Icon> _lastIcons; // room for the change
};
