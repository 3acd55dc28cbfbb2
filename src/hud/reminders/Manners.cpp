#include "hud/reminders/Manners.h"

#include <algorithm>

namespace
{
constexpr float SecondsToLookRound = 8;
constexpr float SecondsOfOwnPlans = 20;
constexpr float SecondsToHesitate = 20; // until players are told what they can do by themselves
constexpr float SecondsToHesitateInNeed = 8;
constexpr float PatientSeconds = 9;
constexpr float SecondsOfPeace = 6; // after what nobody followed, longer each time in a row
constexpr int LongestPeace = 5;     // times as long
constexpr int TimesToTryInNeed = 3; // whoever never follows is left in peace then, too
} // namespace

void Manners::LetLookRound()
{
    _secondsOfPeace = SecondsToLookRound;
}

void Manners::Pass(float seconds)
{
    _secondsOfPeace -= seconds;
    _secondsOfOwnPlans -= seconds;
    _secondsSinceOrder += seconds;
}

void Manners::NoteOrder()
{
    _hasBegun = true;
    _secondsSinceOrder = 0;
}

void Manners::NoteOwnPlan()
{
    _secondsOfOwnPlans = SecondsOfOwnPlans;
}

void Manners::NoteFollowed()
{
    _secondsUnheard = 0;
    _timesUnheard = 0;
}

bool Manners::SpeakInVain(float seconds)
{
    _secondsUnheard += seconds;
    if (_secondsUnheard < PatientSeconds)
        return false;
    _secondsUnheard = 0;
    _timesUnheard = _hasBegun ? std::min(_timesUnheard + 1, LongestPeace) : 1;
    _secondsOfPeace = SecondsOfPeace * float(_timesUnheard);
    return true;
}

bool Manners::IsQuiet(bool isInNeed) const
{
    return _secondsOfPeace > 0 && (!isInNeed || _timesUnheard >= TimesToTryInNeed);
}

bool Manners::MaySay(bool isAdvice, bool isPractised, bool isInNeed) const
{
    if (isAdvice && isInNeed)
        return !isPractised || _secondsSinceOrder >= SecondsToHesitateInNeed;
    if (isPractised)
        return _secondsSinceOrder >= SecondsToHesitate;
    return !isAdvice || _secondsOfOwnPlans <= 0;
}
