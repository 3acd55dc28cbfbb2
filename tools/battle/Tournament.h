#pragma once
#include "sim/battles/OpponentMatch.h"

// Lets every computer opponent play every other on every map of the campaign, both ways round, and prints how long the
// battles were, who won, and whatever went wrong.
void PlayTournament();

// Tells one of its battles like a story, with what the opponents have in mind.
void TellMatch(const QvSim::OpponentMatch& match);

// Lets every slug kind fight every other: equal opponents with nothing but their own kind. Prints how often each won.
void CompareKinds();
