/*
 * Makes one marker that is moved about instead of being built anew: a translucent area, two frames
 * and a ghost picture. AddTo builds it at the size of one tile and leaves it hidden. HighlightBox
 * then moves, stretches and shows it, and HighlightTile does the same for a single tile and adds
 * the ghost.
 */
#include "editor/view/TileHighlighter.h"

#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/Look.h"

namespace QvEd
{
namespace
{
constexpr float AboveGround = 0.1f;
constexpr int AboveOtherMarks = 10;

void AddFrame(SceneObject& tile, const Color& color, float width, int order)
{
    auto& line = tile.Add<LineRenderer>();
    // One unit wide and centred on the origin, so the object's position is the middle of the box
    // and its scale the box's size.
    line.Points = {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
    line.IsLocal = line.IsClosed = true;
    line.StartColor = line.EndColor = color;
    line.Width = width;
    line.Order = order;
}
} // namespace

TileHighlighter& TileHighlighter::AddTo(SceneObject& parent, const Color& color)
{
    SceneObject& object = parent.AddChild("Highlight", [&color](SceneObject& tile) {
        const auto fill = std::make_shared<Material>(Material{"Highlight", nullptr, color.WithAlpha(0.35f)});
        auto& area = tile.Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Tile()), std::vector{fill});
        area.Layer = WorldLayer::Marks;
        area.Order = AboveOtherMarks;
        // The wider dark frame lies under the coloured one and shows (0.18 - 0.09) / 2 = 0.045 on
        // either side of it.
        AddFrame(tile, Look::Ink, 0.18f, AboveOtherMarks + 1);
        AddFrame(tile, color, 0.09f, AboveOtherMarks + 2);
        tile.AddChild("Ghost").Add<SpriteRenderer>().Tint = Colors::White.WithAlpha(0.6f);
        tile.Add<TileHighlighter>();
        tile.SetActive(false);
    });
    return *object.Get<TileHighlighter>();
}

void TileHighlighter::HighlightTile(QvSim::TileCoord coord, const TileGhost& ghost)
{
    const Vector3 corner(float(coord.X), 0, float(coord.Z));
    // Must come before the ghost is set, because HighlightBox clears the picture.
    HighlightBox(corner, corner + Vector3{1, 0, 1});
    auto& sprite = *Object().Find("Ghost")->Get<SpriteRenderer>();
    sprite.Picture = ghost.Picture;
    sprite.Height = ghost.Height;
}

void TileHighlighter::HighlightBox(const Vector3& frontLeft, const Vector3& backRight)
{
    // For tile (4, 7) the corners are (4, 7) and (5, 8), which gives the middle (4.5, 7.5) and a
    // scale of 1.
    const Vector3 middle = Lerp(frontLeft, backRight, 0.5f), size = backRight - frontLeft;
    Object().Find("Ghost")->Get<SpriteRenderer>()->Picture = nullptr;
    Object().SetLocalPosition({middle.X, AboveGround, middle.Z});
    Object().SetLocalScale({size.X, 1, size.Z});
    Object().SetActive(true);
}
} // namespace QvEd
