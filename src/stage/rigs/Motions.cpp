/*
 * Holds the pose tables of slugs, Gorvalds, workers and buildings, and the motions made from them.
 * The tables are private to this place; rigs know the motions alone, and BuildingRig tells them
 * apart by address. A motion lasts as long as its poses together, divided by the speed it is
 * played at. Most poses widen a body as they flatten it, or the reverse, so that it seems to keep
 * its bulk.
 */
#include "stage/rigs/Motions.h"

namespace
{
constexpr PuppetPose IdlePoses[]{
    {.Seconds = 0.9f},
    {.Seconds = 0.9f, .Stretch = {1.05f, 0.94f}},
};
constexpr PuppetPose RestPoses[]{
    // Short: a slug that sets off finishes its breath.
    {.Seconds = 0.4f},
    {.Seconds = 0.4f, .Stretch = {1.05f, 0.94f}},
};
// The three add up to exactly one second, which ties steps to ground covered: at a speed of 2 a
// cycle takes half a second. A change to one duration has to be made good in another.
constexpr PuppetPose WalkPoses[]{
    {.Seconds = 0.3f, .Stretch = {1.14f, 0.86f}, .Lean = -2},
    {.Seconds = 0.3f, .Stretch = {0.9f, 1.13f}, .Rise = 0.05f, .Lean = 6, .Reach = 0.04f},
    {.Seconds = 0.4f, .Stretch = {1, 1}, .Lean = 2},
};
// Starts almost flat, shoots up and settles. The last hundredth of a second is the plain pose, so
// that whatever follows does not start from a stretched body.
constexpr PuppetPose SpawnPoses[]{
    {.Seconds = 0.12f, .Stretch = {0.3f, 0.1f}},
    {.Seconds = 0.12f, .Stretch = {0.8f, 1.35f}, .Rise = 0.35f},
    {.Seconds = 0.1f, .Stretch = {1.3f, 0.7f}},
    {.Seconds = 0.1f, .Stretch = {0.94f, 1.08f}},
    {.Seconds = 0.01f},
};
// Draws back, strikes at the second pose with the furthest reach, 0.26, and lingers there a little
// before it returns.
constexpr PuppetPose LungePoses[]{
    {.Seconds = 0.09f, .Stretch = {0.92f, 1.06f}, .Lean = -14, .Reach = -0.1f},
    {.Seconds = 0.07f, .Stretch = {1.22f, 0.88f}, .Lean = 20, .Reach = 0.26f},
    {.Seconds = 0.16f, .Stretch = {1.08f, 0.95f}, .Lean = 10, .Reach = 0.14f},
    {.Seconds = 0.01f},
};
// As long as a lunge, 0.33 seconds, but it leaves the ground.
constexpr PuppetPose HopPoses[]{
    {.Seconds = 0.09f, .Stretch = {1.2f, 0.78f}, .Lean = -6},
    {.Seconds = 0.1f, .Stretch = {0.88f, 1.2f}, .Rise = 0.18f, .Lean = 14, .Reach = 0.16f},
    {.Seconds = 0.13f, .Stretch = {1.16f, 0.86f}, .Lean = 6, .Reach = 0.08f},
    {.Seconds = 0.01f},
};
// Ends at a twentieth of its size instead of the plain pose, so the body does not spring back
// before it is taken away.
constexpr PuppetPose DeathPoses[]{
    {.Seconds = 0.12f, .Stretch = {1.45f, 0.5f}},
    {.Seconds = 0.12f, .Stretch = {0.8f, 1.4f}, .Rise = 0.3f, .Lean = -20},
    {.Seconds = 0.1f, .Stretch = {1.3f, 1.3f}, .Rise = 0.4f, .Lean = -30},
    {.Seconds = 0.01f, .Stretch = {0.05f, 0.05f}, .Rise = 0.5f, .Lean = -30},
};
// No plain pose at the end: it repeats, and a pause there would show as a hitch in each round of
// 0.62 seconds.
constexpr PuppetPose CheerPoses[]{
    {.Seconds = 0.14f, .Stretch = {1.2f, 0.78f}},
    {.Seconds = 0.18f, .Stretch = {0.88f, 1.18f}, .Rise = 0.12f, .Lean = 7},
    {.Seconds = 0.18f, .Stretch = {1, 1.04f}, .Rise = 0.42f, .Lean = -5},
    {.Seconds = 0.12f, .Stretch = {1.14f, 0.86f}},
};

constexpr PuppetPose AppearPoses[]{
    {.Seconds = 0.18f, .Stretch = {0.05f, 1.8f}, .Rise = 0.8f},
    {.Seconds = 0.1f, .Stretch = {0.85f, 1.2f}},
    {.Seconds = 0.12f, .Stretch = {1.25f, 0.75f}},
    {.Seconds = 0.12f, .Stretch = {0.95f, 1.06f}},
    {.Seconds = 0.01f},
};
constexpr PuppetPose CastPoses[]{
    {.Seconds = 0.12f, .Stretch = {1.22f, 0.74f}, .Lean = -8},
    {.Seconds = 0.16f, .Stretch = {0.88f, 1.24f}, .Rise = 0.28f, .Lean = 6},
    {.Seconds = 0.1f, .Stretch = {1.24f, 0.76f}, .Lean = 10},
    {.Seconds = 0.3f, .Stretch = {1.04f, 1}, .Lean = 8},
    {.Seconds = 0.01f},
};
constexpr PuppetPose RecoilPoses[]{
    {.Seconds = 0.06f, .Stretch = {1.06f, 0.94f}, .Lean = -9, .Reach = -0.05f},
    {.Seconds = 0.1f, .Lean = 4},
    {.Seconds = 0.01f},
};
// Ends as a thin, raised streak, and like a death does not return to the plain pose.
constexpr PuppetPose TeleportPoses[]{
    {.Seconds = 0.14f, .Stretch = {1.25f, 0.75f}},
    {.Seconds = 0.16f, .Stretch = {0.5f, 1.6f}, .Rise = 0.3f},
    {.Seconds = 0.01f, .Stretch = {0.02f, 2}, .Rise = 1},
};
// Sways, tips over to -84 degrees and lies for a moment; the lean is kept in the last pose so that
// the body shrinks where it lies.
constexpr PuppetPose FallPoses[]{
    {.Seconds = 0.15f, .Stretch = {0.95f, 1.1f}, .Rise = 0.1f, .Lean = -12},
    {.Seconds = 0.35f, .Lean = 12},
    {.Seconds = 0.2f, .Stretch = {1.15f, 0.8f}, .Lean = -70},
    {.Seconds = 0.3f, .Stretch = {1, 1}, .Lean = -84},
    {.Seconds = 0.01f, .Stretch = {0.05f, 0.05f}, .Lean = -84},
};

constexpr PuppetPose StandPoses[]{{.Seconds = 1}};
// Together one second, because rigs pass 1 / seconds as the speed: a tower built in 20 seconds
// plays at 0.05 and is done just in time.
constexpr PuppetPose RisingPoses[]{
    {.Seconds = 0.99f, .Stretch = {1.05f, 0.84f}},
    {.Seconds = 0.01f},
};
constexpr PuppetPose LandPoses[]{
    {.Seconds = 0.1f, .Stretch = {1.3f, 0.66f}},
    {.Seconds = 0.12f, .Stretch = {0.92f, 1.12f}},
    {.Seconds = 0.1f, .Stretch = {1.04f, 0.96f}},
    {.Seconds = 0.01f},
};
constexpr PuppetPose BouncePoses[]{
    {.Seconds = 0.1f, .Stretch = {1.18f, 0.78f}},
    {.Seconds = 0.14f, .Stretch = {0.86f, 1.24f}, .Rise = 0.08f},
    {.Seconds = 0.12f, .Stretch = {1.12f, 0.88f}},
    {.Seconds = 0.1f, .Stretch = {0.97f, 1.04f}},
    {.Seconds = 0.01f},
};
constexpr PuppetPose WobblePoses[]{
    {.Seconds = 0.06f, .Stretch = {1.04f, 0.96f}, .Lean = 4},
    {.Seconds = 0.08f, .Lean = -3},
    {.Seconds = 0.06f, .Lean = 1},
    {.Seconds = 0.01f},
};
// The lean goes from -3 to 3 with an upright pose after either side, so the end runs smoothly into
// the start.
constexpr PuppetPose TrainPoses[]{
    {.Seconds = 0.28f, .Stretch = {1.06f, 0.93f}, .Lean = -3},
    {.Seconds = 0.28f, .Stretch = {0.96f, 1.05f}},
    {.Seconds = 0.28f, .Stretch = {1.06f, 0.93f}, .Lean = 3},
    {.Seconds = 0.28f, .Stretch = {0.96f, 1.05f}},
};
} // namespace

namespace Motions
{
// These are seen elsewhere only because the header declares them extern; a const at namespace
// scope would otherwise stay local. A second value of true makes a motion repeat.
const PuppetMotion Rest{RestPoses, true};
const PuppetMotion Walk{WalkPoses, true};
const PuppetMotion SlugSpawn{SpawnPoses};
const PuppetMotion Lunge{LungePoses, false, true};
const PuppetMotion Hop{HopPoses, false, true};
const PuppetMotion SlugDeath{DeathPoses};
const PuppetMotion Cheer{CheerPoses, true, true};

const PuppetMotion Idle{IdlePoses, true};
const PuppetMotion Appear{AppearPoses};
const PuppetMotion Cast{CastPoses, false, true};
const PuppetMotion Recoil{RecoilPoses};
const PuppetMotion Teleport{TeleportPoses};
const PuppetMotion Fall{FallPoses};

// Does not repeat, and need not: BuildingRig leaves a finished motion alone while it is the one to
// rest in.
const PuppetMotion Stand{StandPoses};
const PuppetMotion TowerActivation{RisingPoses};
// Same poses as the one above, yet a separate motion, so a comparison by address does not confuse
// them.
const PuppetMotion TowerDefenceIntro{RisingPoses};
const PuppetMotion Land{LandPoses};
const PuppetMotion Bounce{BouncePoses};
const PuppetMotion Wobble{WobblePoses};
const PuppetMotion Train{TrainPoses, true};
} // namespace Motions
