#include "hud/developer/DebugNavGrid.h"

#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include "sim/maps/MapData.h"
#include "sim/world/SimWorld.h"
#include "stage/ground/TileHelper.h"

namespace
{
constexpr float LineHeight = 0.05f; // above the ground, like the next one
constexpr float CostHeight = 0.4f;
constexpr float Letters = 0.24f; // in tiles
constexpr Color LineColor{1, 1, 1, 0.5f};
} // namespace

DebugNavGrid& AddDebugNavGrid(SceneObject& parent)
{
    return *parent.AddChild("NavGrid", [](SceneObject& grid) { grid.Add<DebugNavGrid>().SetEnabled(false); })
                .Get<DebugNavGrid>();
}

void DebugNavGrid::Inject(Container& services)
{
    _simWorld = &services.Get<QvSim::SimWorld>();
    _fonts = &services.Get<Fonts>();
}

bool DebugNavGrid::Draw(DrawList& list, const CameraView& view)
{
    DrawLines(list, view);
    DrawCosts(list, view);
    return true;
}

void DebugNavGrid::DrawLines(DrawList& list, const CameraView& view) const
{
    const QvSim::Nav::GridLayer& grid = _simWorld->Map.BaseAStarGridLayer;
    const auto width = float(grid.NumCellsWide), depth = float(grid.NumCellsDeep);
    list.ResetTransform();
    const auto draw = [&](const Vector3& from, const Vector3& to) {
        const std::optional<Vector2> start = view.WorldToScreen(from), end = view.WorldToScreen(to);
        if (start && end)
            list.DrawLine(*start, *end, 1.5f, LineColor);
    };
    for (float z = 0; z <= depth; ++z)
        draw({0, LineHeight, z}, {width, LineHeight, z});
    for (float x = 0; x <= width; ++x)
        draw({x, LineHeight, 0}, {x, LineHeight, depth});
}

void DebugNavGrid::DrawCosts(DrawList& list, const CameraView& view)
{
    const QvSim::Nav::GridLayer& grid = _simWorld->Map.BaseAStarGridLayer;
    const Rectangle picture{0, 0, view.WindowSize.X, view.WindowSize.Y};
    for (int index = 0; index < grid.NumCells(); ++index) {
        const Vector3 place = TileHelper::CenterOfTile(grid.CoordOf(index), CostHeight);
        const std::optional<Vector2> seen = view.WorldToScreen(place);
        if (!seen || !picture.Contains(*seen))
            continue;
        TextLayout& cost = _costs[grid.Cost(index)];
        if (cost.Runs().empty())
            cost = TextLayout(*_fonts, grid.Cost(index).ToString(), {.Size = 1, .Bold = true});
        const float letters = Letters * view.PixelsPerUnit(view.Depth(place));
        list.SetTransform(Matrix4::Placement({seen->X, seen->Y, 0}, {}, {letters, letters, 1}));
        list.Draw(cost, {-cost.Size().X / 2, cost.Size().Y / 2});
    }
}
