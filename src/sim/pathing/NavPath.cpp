#include "sim/pathing/NavPath.h"

#include "sim/maps/SimTileHelper.h"

#include <algorithm>
#include <array>

namespace QvSim::Nav
{

using SimTileHelper::CenterOfTile;
using SimTileHelper::FromPosition;

namespace
{
// Most steps of a way lead from a cell to its neighbour: what a root takes is worked out once for them.
struct CellStep {
    FixedVector2 Direction;
    Fixed Length;

    static CellStep Make(FixedVector2 step) { return {Normalized(step), Magnitude(step)}; }
    static CellStep Between(TileCoord from, TileCoord to)
    {
        static const std::array<CellStep, 9> toNeighbours = [] {
            std::array<CellStep, 9> steps;
            for (int i = 0; i < 9; ++i)
                steps[static_cast<std::size_t>(i)] = Make({i % 3 - 1, i / 3 - 1});
            return steps;
        }();
        const int x = to.X - from.X + 1;
        const int z = to.Z - from.Z + 1;
        const bool isNeighbour = x >= 0 && x < 3 && z >= 0 && z < 3;
        return isNeighbour ? toNeighbours[static_cast<std::size_t>(x + 3 * z)]
                           : Make(CenterOfTile(to) - CenterOfTile(from));
    }
};

// The direction between two steps. Ways are mostly straight: it is the same again and again.
class Bend
{
public:
    FixedVector2 Between(const CellStep& incoming, const CellStep& outgoing)
    {
        if (incoming.Direction != _incoming || outgoing.Direction != _outgoing) {
            _incoming = incoming.Direction;
            _outgoing = outgoing.Direction;
            _between = Normalized(_incoming + _outgoing);
        }
        return _between;
    }

private:
    FixedVector2 _incoming;
    FixedVector2 _outgoing;
    FixedVector2 _between;
};
} // namespace

void NavPath::Clear()
{
    _points.clear();
    _totalLength = 0;
    _startPoint = _endPoint = {};
}

void NavPath::AddPoint(TileCoord coord, FixedVector2 position, FixedVector2 direction)
{
    AddPoint(coord, position, direction, _points.empty() ? Fixed() : Magnitude(position - _points.back().Position));
}

void NavPath::AddPoint(TileCoord coord, FixedVector2 position, FixedVector2 direction, Fixed stepLength)
{
    _totalLength += stepLength;
    _endPoint = {coord, position, direction, _totalLength};
    if (_points.empty())
        _startPoint = _endPoint;
    _points.push_back(_endPoint);
}

void NavPath::Populate(FixedVector2 start, TileCoord startTile, std::span<const TileCoord> cells)
{
    if (cells.size() < 2)
        return PopulateDirect(start, start);
    Clear();
    _points.reserve(cells.size() + 1);
    CellStep incoming = CellStep::Make(CenterOfTile(cells.front()) - start);
    AddPoint(startTile, start, incoming.Direction);
    Bend bend;
    for (std::size_t i = 0; i + 1 < cells.size(); ++i) { // at a corner one looks halfway between the two legs
        const CellStep outgoing = CellStep::Between(cells[i], cells[i + 1]);
        AddPoint(cells[i], CenterOfTile(cells[i]), bend.Between(incoming, outgoing), incoming.Length);
        incoming = outgoing;
    }
    AddPoint(cells.back(), CenterOfTile(cells.back()), incoming.Direction, incoming.Length);
}

void NavPath::PopulateDirect(FixedVector2 start, FixedVector2 end)
{
    Clear();
    if (start == end) {
        _startPoint = _endPoint = {FromPosition(start), start, {1, 0}, 0};
        return;
    }
    const FixedVector2 direction = Normalized(end - start);
    AddPoint(FromPosition(start), start, direction);
    AddPoint(FromPosition(end), end, direction);
}

void NavPath::Append(FixedVector2 position)
{
    const FixedVector2 direction =
        _points.empty() ? FixedVector2{1, 0} : Normalized(position - _points.back().Position);
    AddPoint(FromPosition(position), position, direction);
}

void NavPath::Append(std::span<const TileCoord> cells)
{
    if (cells.empty())
        return;
    if (cells.size() == 1) {
        const FixedVector2 center = CenterOfTile(cells.front());
        const FixedVector2 direction =
            _points.empty() ? FixedVector2{1, 0} : Normalized(center - _points.back().Position);
        return AddPoint(cells.front(), center, direction);
    }
    _points.reserve(_points.size() + cells.size());
    const FixedVector2 first = CenterOfTile(cells.front());
    CellStep incoming = _points.empty() ? CellStep() : CellStep::Make(first - _points.back().Position);
    for (std::size_t i = 0; i + 1 < cells.size(); ++i) {
        const CellStep outgoing = CellStep::Between(cells[i], cells[i + 1]);
        // Unlike on a first leg, one looks more along the way one came, and the direction is longer than 1.
        const FixedVector2 direction =
            _points.empty() ? outgoing.Direction : incoming.Direction + outgoing.Direction / 2;
        AddPoint(cells[i], CenterOfTile(cells[i]), direction, incoming.Length);
        incoming = outgoing;
    }
    AddPoint(cells.back(), CenterOfTile(cells.back()), incoming.Direction, incoming.Length);
}

NavPathSamplePoint NavPath::Sample(Fixed distance) const
{
    NavPathSamplePoint sample;
    const auto standOn = [&sample](const NavPoint& point) {
        sample.Position = point.Position;
        sample.Coord = point.Coord;
        sample.ForwardDirection = point.Direction;
    };
    if (_points.size() < 2) {
        sample.PrevPoint = sample.NextPoint = _startPoint;
        standOn(_startPoint);
        return sample;
    }

    // The first point behind the distance; the last one for all that lies beyond the path.
    const auto next =
        std::ranges::upper_bound(_points.begin() + 1, _points.end() - 1, distance, {}, &NavPoint::DistAlongPath);
    sample.NextIndex = static_cast<int>(next - _points.begin());
    sample.PrevIndex = sample.NextIndex - 1;
    const NavPoint& to = sample.NextPoint = *next;
    const NavPoint& from = sample.PrevPoint = *(next - 1);
    sample.DistAlongPath = Clamp(distance, 0, _totalLength);
    if (distance >= _totalLength) {
        sample.EdgeT = 1;
        standOn(to);
    } else if (distance <= from.DistAlongPath) {
        standOn(from);
    } else {
        const Fixed t = (distance - from.DistAlongPath) / (to.DistAlongPath - from.DistAlongPath);
        sample.EdgeT = t;
        sample.Position = Lerp(from.Position, to.Position, t);
        sample.Coord = FromPosition(sample.Position);
        sample.ForwardDirection = Normalized(from.Direction * (1 - t) + to.Direction * t);
    }
    return sample;
}

bool NavPath::ContainsCell(TileCoord tile) const
{
    return std::ranges::find(_points, tile, &NavPoint::Coord) != _points.end();
}

bool NavPath::ContainsPosition(FixedVector2 position, Fixed maxDistance) const
{
    return std::ranges::any_of(_points, [&](const NavPoint& point) {
        return SquaredDistance(point.Position, position) <= maxDistance * maxDistance;
    });
}

NavPathSamplePoint NavPath::FindNearestPointOnPath(FixedVector2 position) const
{
    const auto nearest = std::ranges::min_element(
        _points, {}, [&](const NavPoint& point) { return ManhattanDistance(point.Position, position); });
    return Sample(nearest == _points.end() ? 0 : nearest->DistAlongPath);
}

} // namespace QvSim::Nav
