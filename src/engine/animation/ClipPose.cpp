#include "engine/animation/ClipPose.h"
#include "engine/draw/WorldRenderer.h"
#include "engine/ui/Image.h"
#include <algorithm>

ClipPose::ClipPose(AnimationClipPtr clip, SceneObject& root) : _clip(std::move(clip))
{
    for (const AnimationTrack& track : _clip->Tracks) {
        SceneObject* object = track.Path.empty() ? &root : root.Find(track.Path);
        if (!object)
            continue;
        auto target = std::ranges::find(_targets, Handle<SceneObject>(object), &Target::Object);
        if (target == _targets.end()) {
            target = _targets.insert(target, {object, {}, nullptr, {}});
            if (auto* renderer = object->Get<WorldRenderer>()) {
                target->Painted = renderer;
                target->Tint = &renderer->Tint;
            } else if (auto* image = object->Get<Image>()) {
                target->Painted = image;
                target->Tint = &image->Tint;
            }
        }
        target->Tracks.push_back(&track);
    }
}

void ClipPose::Show(float time)
{
    for (Target& target : _targets)
        if (target.Object)
            Show(target, time);
}

void ClipPose::Show(Target& target, float time)
{
    SceneObject& object = *target.Object;
    Vector3 position = object.LocalPosition(), scale = object.LocalScale(), angles;
    bool moves = false, scales = false, turns = false;
    for (const AnimationTrack* track : target.Tracks) {
        float value = track->At(time);
        switch (track->Property) {
        case AnimatedProperty::PositionX:
            position.X = value;
            moves = true;
            break;
        case AnimatedProperty::PositionY:
            position.Y = value;
            moves = true;
            break;
        case AnimatedProperty::PositionZ:
            position.Z = value;
            moves = true;
            break;
        case AnimatedProperty::RotationX:
            angles.X = value;
            turns = true;
            break;
        case AnimatedProperty::RotationY:
            angles.Y = value;
            turns = true;
            break;
        case AnimatedProperty::RotationZ:
            angles.Z = value;
            turns = true;
            break;
        case AnimatedProperty::ScaleX:
            scale.X = value;
            scales = true;
            break;
        case AnimatedProperty::ScaleY:
            scale.Y = value;
            scales = true;
            break;
        case AnimatedProperty::ScaleZ:
            scale.Z = value;
            scales = true;
            break;
        case AnimatedProperty::Active:
            object.SetActive(value >= 0.5f);
            break;
        default:
            if (target.Painted)
                (&target.Tint->R)[int(track->Property) - int(AnimatedProperty::Red)] = value;
        }
    }
    if (moves)
        object.SetLocalPosition(position);
    if (turns)
        object.SetLocalRotation(Quaternion::Euler(angles));
    if (scales)
        object.SetLocalScale(scale);
}
