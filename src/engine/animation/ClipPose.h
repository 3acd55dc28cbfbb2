#pragma once
#include "engine/animation/AnimationClip.h"
#include "engine/math/Color.h"
#include "engine/scene/SceneObject.h"

// A clip joined to the objects that it moves.
class ClipPose
{
public:
    ClipPose() = default;
    ClipPose(AnimationClipPtr clip, SceneObject& root); // tracks without an object are passed over

    const AnimationClipPtr& Clip() const { return _clip; }
    void Show(float time);

private:
    struct Target {
        Handle<SceneObject> Object;
        Handle<Component> Painted;
        Color* Tint = nullptr; // of what is painted
        std::vector<const AnimationTrack*> Tracks;
    };
    static void Show(Target& target, float time);

    AnimationClipPtr _clip;
    std::vector<Target> _targets;
};
