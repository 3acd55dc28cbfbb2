#pragma once

// When somebody who helps had better say nothing: players with plans of their own need no advice, and whoever never
// follows it knows by now.
class Manners
{
public:
    void LetLookRound(); // before the first word
    void Pass(float seconds);
    void NoteOrder();
    void NoteOwnPlan();
    void NoteFollowed();
    bool SpeakInVain(float seconds); // whether nobody has followed for long: then there is peace for a while

    bool HasBegun() const { return _hasBegun; } // to give orders: until then players may not know how
    bool IsQuiet(bool isInNeed) const;
    bool MaySay(bool isAdvice, bool isPractised, bool isInNeed) const;

private:
    bool _hasBegun = false;
    float _secondsOfPeace = 0;
    float _secondsOfOwnPlans = 0;
    float _secondsSinceOrder = 0;
    float _secondsUnheard = 0; // for which something was said
    int _timesUnheard = 0;     // in a row, whatever was said
};
