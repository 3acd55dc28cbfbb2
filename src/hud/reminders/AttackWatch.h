#pragma once

struct ArenaConfig;
struct Situation;
namespace QvSim
{
struct DialogueEvent;
}

// Knows of a big attack from its announcement until the player had time to strike back.
class AttackWatch
{
public:
    void Hear(const QvSim::DialogueEvent& call, const ArenaConfig& battle);
    void Tell(Situation& now, float seconds); // what it knows, so many seconds later

private:
    float _secondsOfWarning = 0;
    float _secondsToMeetIt = 0;
    float _secondsToStrikeBack = 0;
};
