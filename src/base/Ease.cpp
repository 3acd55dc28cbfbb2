/*
 * Shapes progress along sine curves and makes functions that give the progress one frame adds.
 */
#include "base/Ease.h"

#include <cmath>
#include <numbers>

namespace
{
constexpr float Pi = std::numbers::pi_v<float>;
}

float EaseLinear(float progress)
{
    return progress;
}
float EaseOutSine(float progress)
{
    return std::sin(progress * Pi * 0.5f);
}
float EaseInOutSine(float progress)
{
    return (std::cos(progress * Pi) - 1) * -0.5f;
}

EaseDurationModulator FixedTimeEaseDurationModulator(float seconds)
{
    return [seconds](float frameSeconds, float) { return seconds > 0 ? frameSeconds / seconds : 1; };
}

EaseDurationModulator MoveSpeedEaseDurationModulator(float unitsPerSecond)
{
    return [unitsPerSecond](float frameSeconds, float distance) {
        // At 10 units a second, a frame of 0.1 seconds over a way of 4 adds 0.25.
        return distance > 0 ? unitsPerSecond * frameSeconds / distance : 1;
    };
}
