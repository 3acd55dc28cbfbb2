#pragma once
#include "engine/animation/Timeline.h"

// A ring that springs from a body when it is hit, so many tiles above its foot.
Timeline& AddHitMark(SceneObject& rig, float height, float size);
