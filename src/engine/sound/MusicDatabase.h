#pragma once
#include "engine/sound/MusicClip.h"

#include <map>
#include <string>
#include <string_view>

class Assets;

// The game's pieces of music by their ids: "Music/<id>", and "Music/<id>_stinger" if it has a lead-in. Who asks twice
// gets the same piece, which then plays on from one screen to the next.
class MusicDatabase
{
public:
    explicit MusicDatabase(Assets& assets) : _assets(assets) {}

    MusicClipPtr GetClip(std::string_view id); // none for an unknown id

private:
    Assets& _assets;
    std::map<std::string, MusicClipPtr, std::less<>> _clips;
};
