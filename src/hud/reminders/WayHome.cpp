#include "hud/reminders/WayHome.h"

#include "stage/camera/ArenaCameraViewController.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float SecondsToLookAround = 6;
constexpr float SecondsUntilAgain = 4; // longer each time
constexpr float SecondsUntilAgainWithPlans = 15;
constexpr float SecondsOfOwnPlans = 60;
} // namespace

bool WayHome::Pass(float seconds, const ArenaCameraViewController& view)
{
    const Vector3 before = std::exchange(_place, view.PositionCamera());
    _secondsStill = _place == before ? _secondsStill + seconds : 0;
    _secondsOfOwnPlans -= seconds;
    _secondsSinceTold += seconds;
    const bool wasAway = std::exchange(_isAway, view.IsAway());
    if (!_isAway) // who goes to and fro with plans of his own knows the way
        _timesTold = _secondsOfOwnPlans > 0 ? std::min(_timesTold, 1) : 0;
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
    const bool isDue = _timesTold == 0 || _secondsSinceTold >= pause * float(_timesTold + 1);
    return isDue && _isAway && _secondsStill >= SecondsToLookAround;
}
