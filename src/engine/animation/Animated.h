#pragma once
#include "engine/scene/Component.h"

class Hooks;

// What moves on by itself, once a frame after all LateUpdates.
class Animated : public Component
{
public:
    using Listed = Animated;
    virtual void Advance(float seconds) = 0;
};

// Moves on animators, timelines, flip-books and particles.
void MoveAnimations(Hooks& hooks, float seconds);
