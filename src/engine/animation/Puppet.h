#pragma once
#include "engine/animation/Animated.h"
#include "engine/draw/SpriteRenderer.h"
#include <span>

// How a drawn figure holds itself at one moment. It flows into the next pose.
struct PuppetPose {
    float Seconds = 0.1f; // until the next one
    Vector2 Stretch{1, 1};
    float Rise = 0;  // above the ground, in its own heights
    float Lean = 0;  // degrees, forwards
    float Reach = 0; // forwards, in its own widths
};

struct PuppetMotion {
    std::span<const PuppetPose> Poses; // the last one is held, unless the motion loops
    bool IsLooping = false;
    bool IsAction = false; // shows the figure's picture for it: its mouth open, its staff raised

    float Duration() const;
    PuppetPose At(float time) const;
};

// Brings the sprite of its object to life: a few pictures, moved by motions that many figures share.
//     constexpr PuppetPose hops[]{{.Seconds = 0.2f}, {.Seconds = 0.2f, .Stretch = {0.9f, 1.2f}, .Rise = 0.3f}};
//     const PuppetMotion Hop{hops, true};
//     puppet.Wear({.Front = picture});
//     puppet.Play(Hop);
// Where a figure has groups of motions for its states, PuppetTimelines below it play them.
class Puppet final : public Animated
{
public:
    struct Pictures {
        PicturePtr Front;
        PicturePtr Back;   // going away; none: the front
        PicturePtr Action; // none: the front
    };
    void Wear(Pictures pictures, std::shared_ptr<TintBlock> ownerColors = nullptr);

    // Motions outlive the puppet. Each begins at its start, and the figure glides into it.
    void Play(const PuppetMotion& motion);
    void Continue(const PuppetMotion& motion);         // unless it plays already
    void Show(const PuppetMotion& motion, float time); // this moment of it, for whoever keeps the time
    const PuppetMotion* Motion() const { return _motion; }
    bool IsFinished() const; // never while it loops
    bool IsActing() const { return _motion && _motion->IsAction && !IsFinished(); }
    float Speed = 1; // 0 freezes it

    void Face(bool goesAway, bool toTheLeft);
    void Flash(const Color& light = Colors::White); // which fades soon

    void Advance(float seconds) override;

private:
    SpriteRenderer& Sprite();
    bool IsToTheLeft() const { return Object().LocalScale().X < 0; }
    void Begin(const PuppetMotion& motion);
    PuppetPose PoseNow() const;
    void ShowPicture();

    Handle<SpriteRenderer> _sprite;
    Pictures _pictures;
    const PuppetMotion* _motion = nullptr;
    PuppetPose _from; // where it was when the motion began
    float _glide = 1; // how far it has come from there
    float _time = 0;  // of the motion
    float _ahead = 0; // of its time: a crowd must not bob in step
    bool _movesItself = true;
    float _flash = 0;
    Color _flashColor;
    bool _goesAway = false;
};
