#pragma once
#include "engine/scene/Component.h"

class BackgroundMusicRequest;

// Plays the music of a cavern while the player is about to enter one of its zones.
class CavernMusic final : public Component
{
public:
    BackgroundMusicRequest* Request = nullptr; // set by the template; on an object of its own

    void Inject(Container& services) override;
};
