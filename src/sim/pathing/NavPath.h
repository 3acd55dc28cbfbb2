#pragma once
#include "base/FixedVector2.h"
#include "data/maps/TileCoord.h"
#include "sim/state/State.h"

#include <span>
#include <vector>

namespace QvSim::Nav
{

struct NavPoint {
    TileCoord Coord;
    FixedVector2 Position;
    FixedVector2 Direction; // where whoever stands here looks; not always of length 1
    Fixed DistAlongPath;

    bool operator==(const NavPoint&) const = default;

    using State = StateOf<&NavPoint::Position>;
};

// A place on a path, between two of its points.
struct NavPathSamplePoint {
    FixedVector2 Position;
    TileCoord Coord;
    NavPoint PrevPoint;
    NavPoint NextPoint;
    int PrevIndex = 0;
    int NextIndex = 0;
    Fixed DistAlongPath;
    Fixed EdgeT; // how far from the one to the other, 0 to 1
    FixedVector2 ForwardDirection;
};

// The line that a unit walks: points with their distance from the start. Its memory is kept from route to route.
class NavPath
{
public:
    explicit NavPath(std::size_t expectedPoints = 0) { _points.reserve(expectedPoints); }

    void Clear();
    // The way through the cells that a search found. One step or none gives a path that stays at the start.
    void Populate(FixedVector2 start, TileCoord startTile, std::span<const TileCoord> cells);
    void PopulateDirect(FixedVector2 start, FixedVector2 end);
    void Append(FixedVector2 position);
    void Append(std::span<const TileCoord> cells);

    const std::vector<NavPoint>& Points() const { return _points; }
    Fixed TotalLength() const { return _totalLength; }
    const NavPoint& StartPoint() const { return _startPoint; } // set even when the path has no points
    const NavPoint& EndPoint() const { return _endPoint; }

    NavPathSamplePoint Sample(Fixed distance) const; // before the start or behind the end: that end
    bool ContainsCell(TileCoord tile) const;
    bool ContainsPosition(FixedVector2 position, Fixed maxDistance) const;  // one of its points is that near
    NavPathSamplePoint FindNearestPointOnPath(FixedVector2 position) const; // by steps along X and Y

private:
    void AddPoint(TileCoord coord, FixedVector2 position, FixedVector2 direction);
    void AddPoint(TileCoord coord, FixedVector2 position, FixedVector2 direction, Fixed stepLength);

    std::vector<NavPoint> _points;
    Fixed _totalLength;
    NavPoint _startPoint;
    NavPoint _endPoint;

public:
    using State = StateOf<&NavPath::_totalLength, &NavPath::_endPoint>;
};

} // namespace QvSim::Nav
