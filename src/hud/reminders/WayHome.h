#pragma once
#include "engine/math/Vector3.h"

class ArenaCameraViewController;

// When players who have moved the view are told how it comes home: once they have looked around, then again and again,
// but seldom while they have plans of their own, since some always play from near.
class WayHome
{
public:
    bool Pass(float seconds, const ArenaCameraViewController& view); // whether it has just come home
    void NoteOwnPlan();
    void NoteTold();
    bool MaySay() const;

private:
    bool _isAway = false;
    Vector3 _place; // of the camera
    float _secondsStill = 0;
    float _secondsOfOwnPlans = 0;
    float _secondsSinceTold = 0;
    int _timesTold = 0; // in vain
};
