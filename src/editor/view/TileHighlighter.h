#pragma once
#include "data/maps/TileCoord.h"
#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"

namespace QvEd
{
// Frames a tile: in gold where the next press lands.
class TileHighlighter final : public Component
{
public:
    static TileHighlighter& AddTo(SceneObject& parent, const Color& color);

    void HighlightTile(QvSim::TileCoord coord);
    void ClearHighlight() { Object().SetActive(false); }
};
} // namespace QvEd
