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
    Vector3 places[] = {object.LocalPosition(), {}, object.LocalScale()}; // position, angles, scale
    bool isMoved[3] = {};
    for (const AnimationTrack* track : target.Tracks) {
        const float value = track->At(time);
        const int property = int(track->Property);
        if (track->Property == AnimatedProperty::Active) {
            object.SetActive(value >= 0.5f);
        } else if (track->Property < AnimatedProperty::Red) {
            constexpr float Vector3::* axes[] = {&Vector3::X, &Vector3::Y, &Vector3::Z};
            places[property / 3].*axes[property % 3] = value;
            isMoved[property / 3] = true;
        } else if (target.Painted) {
            constexpr float Color::* channels[] = {&Color::R, &Color::G, &Color::B, &Color::A};
            target.Tint->*channels[property - int(AnimatedProperty::Red)] = value;
        }
    }
    if (isMoved[0])
        object.SetLocalPosition(places[0]);
    if (isMoved[1])
        object.SetLocalRotation(Quaternion::Euler(places[1]));
    if (isMoved[2])
        object.SetLocalScale(places[2]);
}
