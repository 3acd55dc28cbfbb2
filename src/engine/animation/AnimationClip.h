#pragma once
#include "base/Result.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What a clip can move. Places are local; angles are degrees; Active is off below 0.5. ClipPose goes by their order.
enum class AnimatedProperty {
    PositionX,
    PositionY,
    PositionZ,
    RotationX,
    RotationY,
    RotationZ,
    ScaleX,
    ScaleY,
    ScaleZ,
    Red,
    Green,
    Blue,
    Alpha,
    Active
};

enum class Easing { Smooth, Linear, Step }; // from one key to the next

struct AnimationKey {
    float Time;
    float Value;
};

// A value over time, for one property of one object.
struct AnimationTrack {
    std::string Path; // below the object that plays the clip, such as "Body/Arm"; empty for that object itself
    AnimatedProperty Property;
    std::vector<AnimationKey> Keys; // by time
    ::Easing Easing = Easing::Smooth;

    float At(float time) const; // before the first key and after the last, their values
};

struct AnimationClip {
    std::string Name;
    float Seconds = 1;
    std::vector<AnimationTrack> Tracks;

    // {"Name":"Hop","Seconds":0.5,"Tracks":[{"Path":"Body","Property":"ScaleY","Easing":"Smooth","Keys":[0,1, 0.25,1.3,
    // 0.5,1]}]} Keys are times and values in turn.
    static Result<AnimationClip> Read(std::string_view json);
};
using AnimationClipPtr = std::shared_ptr<const AnimationClip>;
