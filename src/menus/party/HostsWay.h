#pragma once
#include "reactive/Observable.h"

#include <string>

class Button;
class Container;

// How far the host of the party is on his way into a battle, as those see it who follow him.
enum class HostsWay {
    Choosing, // also when there is no party, or this player leads it
    SetOut,   // he has chosen the stage, and hears the story before it
    Fighting,
};
Observable<HostsWay> FollowHost(Container& services);
std::string NameHostsStage(Container& services); // such as "Chillybean - Stage 3"

// Calls friends who look at something else when he sets out: his face on a tab, and for a moment where he goes. Whose
// game had ended in the middle of a battle finds a crown there.
void AddHostsCall(Button& tab);
