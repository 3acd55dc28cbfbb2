#include "sim/pathing/NavPath.h"

#include "sim/maps/SimTileHelper.h"

#include <algorithm>

namespace QvSim::Nav
{

using SimTileHelper::CenterOfTile;
using SimTileHelper::FromPosition;

void NavPath::Clear()
{
    _points.clear();
    _totalLength = 0;
    _startPoint = _endPoint = {};
}

void NavPath::AddPoint(TileCoord coord, FixedVector2 position, FixedVector2 direction)
{
    if (!_points.empty())
        _totalLength += Magnitude(position - _points.back().Position);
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
    AddPoint(startTile, start, Normalized(CenterOfTile(cells.front()) - start));
    for (std::size_t i = 0; i + 1 < cells.size(); ++i) { // at a corner one looks halfway between the two legs
        const FixedVector2 center = CenterOfTile(cells[i]);
        const FixedVector2 incoming = Normalized(center - _points.back().Position);
        const FixedVector2 outgoing = Normalized(CenterOfTile(cells[i + 1]) - center);
        AddPoint(cells[i], center, Normalized(incoming + outgoing));
    }
    const FixedVector2 last = CenterOfTile(cells.back());
    AddPoint(cells.back(), last, Normalized(last - CenterOfTile(cells[cells.size() - 2])));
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
    for (std::size_t i = 0; i + 1 < cells.size(); ++i) {
        const FixedVector2 center = CenterOfTile(cells[i]);
        const FixedVector2 outgoing = Normalized(CenterOfTile(cells[i + 1]) - center);
        // Unlike on a first leg, one looks more along the way one came, and the direction is longer than 1.
        const FixedVector2 direction =
            _points.empty() ? outgoing : Normalized(center - _points.back().Position) + outgoing / 2;
        AddPoint(cells[i], center, direction);
    }
    const FixedVector2 last = CenterOfTile(cells.back());
    AddPoint(cells.back(), last, Normalized(last - CenterOfTile(cells[cells.size() - 2])));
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
