/*
 * Draws the borders between tiles as faint white lines, each a child object of its own. All of
 * them are made anew when the session reports another map, as its size may differ.
 */
#include "editor/view/GridDrawer.h"

#include "editor/map/MapEditorSession.h"
#include "engine/container/Container.h"
#include "engine/draw/LineRenderer.h"

namespace QvEd
{
void GridDrawer::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
}

void GridDrawer::Start()
{
    _session->OnMapChanged.Subscribe([this] { RedrawGrid(); }).AddTo(*this);
    RedrawGrid();
}

void GridDrawer::RedrawGrid()
{
    // The loop relies on Destroy taking the child out of the list at once.
    while (!Object().Children().empty())
        Object().Children().back()->Destroy();
    const auto width = float(_session->Map().Tiles.Width()), depth = float(_session->Map().Tiles.Depth());
    // Both outer edges get a line, so a map 10 tiles deep takes 11 here.
    for (float z = 0; z <= depth; ++z)
        AddLine({0, 0, z}, {width, 0, z});
    for (float x = 0; x <= width; ++x)
        AddLine({x, 0, 0}, {x, 0, depth});
}

void GridDrawer::AddLine(const Vector3& from, const Vector3& to)
{
    auto& line = Object().AddChild("Line").Add<LineRenderer>();
    line.Points = {from, to};
    line.StartColor = line.EndColor = Colors::White.WithAlpha(0.35f);
    line.Width = 0.035f;
}
} // namespace QvEd
