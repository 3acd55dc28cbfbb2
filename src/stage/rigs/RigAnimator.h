#pragma once
#include "engine/animation/Animator.h"

// For bodies that an Animator moves, in place of drawn pictures or beside them: tells it "attack", "hit" and "speed".
// Attacks and hits only where the template replaces the clips that every body begins with. Without one, nothing
// happens.
struct RigAnimator {
    Handle<::Animator> Animator;                 // set by the template, like the next one
    Handle<SceneObject> RotateToFacingDirection; // turns besides the animator's own object

    void Face(const Vector3& direction) const;
    void SetSpeed(float speed) const; // in tiles a second
    void Attack() const;
    void Hit() const;

private:
    bool Replaces(std::string_view clip) const;
};
