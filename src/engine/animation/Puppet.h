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
};

// Brings the sprite of its object to life: a few pictures, moved by motions that many figures share.
//     constexpr PuppetPose hops[]{{.Seconds = 0.2f}, {.Seconds = 0.2f, .Stretch = {0.9f, 1.2f}, .Rise = 0.3f}};
//     const PuppetMotion Hop{hops, true};
//     puppet.Wear({.Front = picture});
//     puppet.Play(Hop);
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
    void PlayNext(std::span<const PuppetMotion> motions); // they take turns
    void Continue(const PuppetMotion& motion);            // unless it plays already
    const PuppetMotion* Motion() const { return _motion; }
    bool IsFinished() const { return _isFinished; } // never while it loops
    float Speed = 1;                                // 0 freezes it

    void Face(bool goesAway, bool toTheLeft);
    void Flash(const Color& color); // which fades soon

    void Advance(float seconds) override;

private:
    SpriteRenderer& Sprite();
    PuppetPose PoseNow() const;
    void ShowPicture();
    void Show(const PuppetPose& pose);

    Handle<SpriteRenderer> _sprite;
    Pictures _pictures;
    const PuppetMotion* _motion = nullptr;
    PuppetPose _from; // where it was when the motion began
    float _glide = 1; // how far it has come from there
    std::size_t _pose = 0;
    float _time = 0; // of the pose
    float _flash = 0;
    Color _flashColor;
    unsigned _turn = 0;
    bool _isFinished = false;
    bool _goesAway = false;
    bool _isToTheLeft = false;
};
