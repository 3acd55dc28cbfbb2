#pragma once

// Lets every computer opponent play every other on every map of the campaign, both ways round, and prints how long the
// battles were, who won, and whatever went wrong.
void PlayTournament();
