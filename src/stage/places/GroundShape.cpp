#include "stage/places/GroundShape.h"

#include <numeric>

namespace
{
constexpr int StepsBetweenPoints = 8;
constexpr float SoftEdge = 0.035f; // in tiles

// Bands along a line, each between two distances from it, so that edges can fade out.
class Ribbon
{
public:
    Ribbon(std::span<const Vector2> line, bool isClosed) : _line(line), _isClosed(isClosed) {}

    void AddBand(Mesh& mesh, float from, const Color& fromColor, float to, const Color& toColor) const
    {
        const int first = int(mesh.Vertices.size()), count = int(_line.size());
        for (int i = 0; i < count; ++i) {
            const Vector2 side = SideAt(i);
            for (const auto& [distance, color] : {std::pair(from, fromColor), std::pair(to, toColor)}) {
                const Vector2 place = _line[std::size_t(i)] + side * distance;
                mesh.Vertices.push_back({{place.X, 0, place.Y}, {}, color});
            }
        }
        for (int i = 0; i + (_isClosed ? 0 : 1) < count; ++i) {
            const int one = first + 2 * i, next = first + 2 * ((i + 1) % count);
            mesh.Parts[0].insert(mesh.Parts[0].end(), {one, one + 1, next, next, one + 1, next + 1});
        }
    }

private:
    Vector2 SideAt(int i) const // to the left of the way
    {
        const int count = int(_line.size());
        const auto at = [&](int index) {
            return _line[std::size_t(_isClosed ? (index + count) % count : std::clamp(index, 0, count - 1))];
        };
        const Vector2 way = at(i + 1) - at(i - 1);
        const float length = std::max(Magnitude(way), 0.0001f);
        return {-way.Y / length, way.X / length};
    }

    std::span<const Vector2> _line;
    bool _isClosed;
};
} // namespace

std::vector<Vector2> GroundShape::Smooth(std::span<const Vector2> points, bool isClosed)
{
    const int count = int(points.size());
    const auto at = [&](int index) {
        return points[std::size_t(isClosed ? (index + count) % count : std::clamp(index, 0, count - 1))];
    };
    std::vector<Vector2> line;
    for (int i = 0; i < (isClosed ? count : count - 1); ++i)
        for (int step = 0; step < StepsBetweenPoints; ++step) {
            const float t = float(step) / StepsBetweenPoints;
            const Vector2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
            line.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
                2);
        }
    if (!isClosed)
        line.push_back(points.back());
    return line;
}

Mesh GroundShape::Area(std::span<const Vector2> outline, const Color& color)
{
    Mesh mesh;
    mesh.Parts.resize(1);
    const Vector2 middle = std::accumulate(outline.begin(), outline.end(), Vector2()) / float(outline.size());
    mesh.Vertices.push_back({{middle.X, 0, middle.Y}, {}, color});
    for (const Vector2& point : outline)
        mesh.Vertices.push_back({{point.X, 0, point.Y}, {}, color});
    for (int i = 0, count = int(outline.size()); i < count; ++i)
        mesh.Parts[0].insert(mesh.Parts[0].end(), {0, 1 + i, 1 + (i + 1) % count});
    const Ribbon edge(outline, true);
    for (const float outwards : {SoftEdge, -SoftEdge}) // whichever way round it was drawn
        edge.AddBand(mesh, 0, color, outwards, color.WithAlpha(0));
    return mesh;
}

Mesh GroundShape::Path(std::span<const Vector2> line, bool isRing, float width, const Color& color)
{
    Mesh mesh;
    mesh.Parts.resize(1);
    const Ribbon path(line, isRing);
    const float half = width / 2;
    path.AddBand(mesh, -half, color, half, color);
    path.AddBand(mesh, half, color, half + SoftEdge, color.WithAlpha(0));
    path.AddBand(mesh, -half, color, -half - SoftEdge, color.WithAlpha(0));
    return mesh;
}
