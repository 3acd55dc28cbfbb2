#pragma once
#include "sim/pathing/NavPath.h"
#include "sim/state/State.h"

namespace QvSim::Nav
{

// Keeps a place on a path that moves on by distances. Reset it whenever the path was filled anew.
class ContinuousNavPathInstance
{
public:
    explicit ContinuousNavPathInstance(const NavPath& path) : _path(path) {}

    void Reset(Fixed distance = 0)
    {
        _distAlongPath = distance;
        _currentSample = _path.Sample(distance);
    }
    void Advance(Fixed amount)
    {
        const Fixed distance = Min(_distAlongPath + amount, _path.TotalLength());
        if (!_currentSample.IsOnEdge(distance))
            return Reset(distance);
        _distAlongPath = distance;
        _currentSample.MoveAlongEdge(distance); // mostly: to find the place on the path takes longer
    }

    const NavPath& Path() const { return _path; }
    const NavPathSamplePoint& CurrentSample() const { return _currentSample; }
    bool HasPath() const { return _path.NumPoints() > 0; }
    bool IsAtEnd() const { return _distAlongPath >= _path.TotalLength(); }

private:
    const NavPath& _path;
    NavPathSamplePoint _currentSample;
    Fixed _distAlongPath;

public:
    using State = StateOf<&ContinuousNavPathInstance::_distAlongPath>;
};

} // namespace QvSim::Nav
