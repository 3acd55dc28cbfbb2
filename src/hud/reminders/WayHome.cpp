#include "hud/reminders/WayHome.h"

#include "stage/camera/ArenaCameraViewController.h"

#include <utility>

namespace
{
constexpr float SecondsToLookAround = 6;
constexpr float SecondsUntilAgain = 4; // longer each time
constexpr float SecondsUntilAgainWithPlans = 30;
constexpr float SecondsOfOwnPlans = 60;
} // namespace

bool WayHome::Pass(float seconds, const ArenaCameraViewController& view)
{
    const Vector3 before = std::exchange(_place, view.PositionCamera());
    _secondsStill = _place == before ? _secondsStill + seconds : 0;
    _secondsOfOwnPlans -= seconds;
    _secondsSinceTold += seconds;
    const bool wasAway = std::exchange(_isAway, view.IsAway());
    if (!_isAway)
        _timesTold = 0;
    return wasAway && !_isAway;
}

void WayHome::NoteOwnPlan()
{
    _secondsOfOwnPlans = SecondsOfOwnPlans;
}

void WayHome::NoteTold()
{
    ++_timesTold;
    _secondsSinceTold = 0;
}

bool WayHome::MaySay() const
{
    const float pause = _secondsOfOwnPlans > 0 ? SecondsUntilAgainWithPlans : SecondsUntilAgain;
    return _isAway && _secondsStill >= SecondsToLookAround && _secondsSinceTold >= pause * float(_timesTold);
}
