#pragma once
#include "data/maps/TileCoord.h"
#include "engine/draw/Picture.h"
#include "engine/math/Color.h"
#include "engine/math/Vector3.h"
#include "engine/scene/SceneObject.h"

namespace QvEd
{
// What would stand on a tile after a press.
struct TileGhost {
    PicturePtr Picture; // none: nothing would
    float Height = 1;
};

// Frames a tile, or a box of the ground: in gold where the next press lands.
class TileHighlighter final : public Component
{
public:
    static TileHighlighter& AddTo(SceneObject& parent, const Color& color);

    void HighlightTile(QvSim::TileCoord coord, const TileGhost& ghost = {});
    void HighlightBox(const Vector3& frontLeft, const Vector3& backRight);
    void ClearHighlight() { Object().SetActive(false); }
};
} // namespace QvEd
