/*
 * Adds smoke to a building while its training motion shows, every half second at most.
 */
#include "stage/rigs/SlugTowerRig.h"

#include "stage/effects/ArenaBursts.h"

namespace
{
constexpr float SecondsBetweenPuffs = 0.5f;
constexpr Vector3 Chimney{0, 1.9f, 0};
} // namespace

void SlugTowerRig::Update()
{
    BuildingRig::Update();
    // Runs on below zero between trainings, so the first puff comes at once.
    _nextPuff -= FrameTime();
    if (!IsShowing(Motions::Train) || _nextPuff > 0)
        return;
    _nextPuff = SecondsBetweenPuffs;
    Bursts().Trail(Burst::Smoke, Object().Position() + Chimney);
}
