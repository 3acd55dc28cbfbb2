#pragma once
#include "engine/scene/Component.h"
#include "stage/ground/ArenaTileFactory.h"

#include <functional>
#include <map>

// The tiles of a place, from its object's origin on. 16 × 16 of them are drawn as one.
class MapGround final : public Component
{
public:
    struct Tiles {
        int Width;
        int Depth;
        std::function<std::uint16_t(int x, int z)> At; // encoded
    };

    // Lays them anew; those of a large map come over a few frames. The land around them goes on to the horizon.
    void Lay(Tiles tiles, const Data::ArenaEnvironmentData& environment);
    void Redraw(int x, int z); // the tile has changed; what changes in one frame is drawn once
    void LateUpdate() override { BuildMissingCells(); }

private:
    void ConfigureBorder(const Data::ArenaEnvironmentData& environment);
    void BuildMissingCells();
    void BuildCell(int column, int row);

    Tiles _tiles{};
    std::unique_ptr<const ArenaTileFactory> _looks;
    std::map<std::pair<int, int>, SceneObject*> _cells; // none: to be built
    Handle<SceneObject> _border;
};
