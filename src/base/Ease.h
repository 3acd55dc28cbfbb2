#pragma once
#include <functional>

// How a movement feels: linear progress from 0 to 1 turned into eased progress.
using EaseModulator = float (*)(float progress);
float EaseLinear(float progress);
float EaseOutSine(float progress);
float EaseInOutSine(float progress);

// How long it takes: by how much the progress grows in a frame, for a way of this length. No way at all is done at
// once.
using EaseDurationModulator = std::function<float(float frameSeconds, float distance)>;
EaseDurationModulator FixedTimeEaseDurationModulator(float seconds);
EaseDurationModulator MoveSpeedEaseDurationModulator(float unitsPerSecond = 10);
