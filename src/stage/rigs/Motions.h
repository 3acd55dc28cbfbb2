#pragma once
#include "engine/animation/Puppet.h"

// The motions of all slugs, Gorvalds and buildings.
namespace Motions
{
// Slugs. A walk takes a second at a speed of one tile a second.
extern const PuppetMotion Rest;
extern const PuppetMotion Walk;
extern const PuppetMotion SlugSpawn;
extern const PuppetMotion Lunge;
extern const PuppetMotion Hop;
extern const PuppetMotion SlugDeath;
extern const PuppetMotion Cheer;

// Gorvalds and workers
extern const PuppetMotion Idle;
extern const PuppetMotion Appear;
extern const PuppetMotion Cast;
extern const PuppetMotion Recoil;
extern const PuppetMotion Teleport;
extern const PuppetMotion Fall;

// Buildings
extern const PuppetMotion Stand;
extern const PuppetMotion TowerActivation; // a second long: towers rise while they are built
extern const PuppetMotion TowerDefenceIntro;
extern const PuppetMotion Land;   // after dropping in
extern const PuppetMotion Bounce; // built, upgraded
extern const PuppetMotion Wobble; // hit
extern const PuppetMotion Train;  // busy
} // namespace Motions
