#pragma once
#include "engine/draw/Picture.h"

#include <string>

class Container;

// A Gorvald who appears in a story.
struct Speaker {
    std::string Name;
    PicturePtr Quiet, Speaking;
};

// In a battle he wears the colour of his team, and so does the opponent in the story before it. Who is said to be on
// the player's side wears the player's.
Speaker FindSpeaker(Container& game, const std::string& gorvaldId, const std::string& story = "",
                    bool isOnOurSide = false);
