#pragma once
#include "sim/pathing/NavPath.h"

#include <algorithm>
#include <optional>

namespace QvSim::Nav
{

// Keeps a place on a path that moves on from point to point. Reset it whenever the path was filled anew.
class NavPathInstance
{
public:
    explicit NavPathInstance(const NavPath& path) : _path(path) {}

    void Reset() { _nextIndex = 0; }
    void ResetToIndex(int index) { _nextIndex = std::min(index, _path.NumPoints() - 1); }
    bool TryAdvance() // whether there is a point to go to after that
    {
        _nextIndex = std::min(_nextIndex + 1, _path.NumPoints());
        return HasNextNavPoint();
    }

    const NavPath& Path() const { return _path; }
    int NextNavPointIndex() const { return _nextIndex; }
    bool HasNextNavPoint() const { return _nextIndex >= 0 && _nextIndex < _path.NumPoints(); }
    std::optional<NavPoint> NextNavPoint() const
    {
        return HasNextNavPoint() ? std::optional(_path.Point(_nextIndex)) : std::nullopt;
    }

private:
    const NavPath& _path;
    int _nextIndex = 0;
};

} // namespace QvSim::Nav
