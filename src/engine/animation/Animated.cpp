#include "engine/animation/Animated.h"
#include "engine/draw/WorldRenderer.h"
#include "engine/scene/Hooks.h"

void MoveAnimations(Hooks& hooks, float seconds)
{
    for (Animated& animated : hooks.Live<Animated>())
        animated.Advance(seconds);
    for (WorldRenderer& renderer : hooks.Live<WorldRenderer>())
        renderer.Advance(seconds);
}
