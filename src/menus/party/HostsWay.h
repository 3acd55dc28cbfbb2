#pragma once
#include "reactive/Observable.h"

#include <string>

class Container;
class SceneObject;

// How far the host of the party is on his way into a battle, as those see it who follow him.
enum class HostsWay {
    Choosing, // also when there is no party, or this player leads it
    SetOut,   // he has chosen the stage, and hears the story before it
    Fighting,
};
Observable<HostsWay> FollowHost(Container& services);
std::string NameHostsStage(Container& services); // such as "Chillybean - Stage 3"

// A sign on a tab that he has set out, for friends who look at something else.
void AddHostsCall(SceneObject& tab);
