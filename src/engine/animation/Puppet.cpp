/*
 * Moves a sprite through poses that are blended over time. Play, Continue and Show choose the
 * motion; Advance works out the pose for the present time and writes it into the sprite. When one
 * motion follows another, the pose held at the change is blended into the new one for 0.08
 * seconds, so the figure does not jump.
 */
#include "engine/animation/Puppet.h"
#include "base/Random.h"
#include <cmath>

namespace
{
constexpr float GlideSeconds = 0.08f;
constexpr float FlashSeconds = 0.3f;
constexpr float UsualPivot = 0.5f;

PuppetPose Lerp(const PuppetPose& a, const PuppetPose& b, float t)
{
    return {0, ::Lerp(a.Stretch, b.Stretch, t), ::Lerp(a.Rise, b.Rise, t), ::Lerp(a.Lean, b.Lean, t),
            ::Lerp(a.Reach, b.Reach, t)};
}
} // namespace

float PuppetMotion::Duration() const
{
    float seconds = 0;
    for (const PuppetPose& pose : Poses)
        seconds += pose.Seconds;
    return seconds;
}

PuppetPose PuppetMotion::At(float time) const
{
    const float duration = Duration();
    if (IsLooping)
        time = std::fmod(time, duration);
    else if (time >= duration)
        return Poses.back();
    std::size_t pose = 0;
    for (; pose + 1 < Poses.size() && time >= Poses[pose].Seconds; ++pose)
        time -= Poses[pose].Seconds;
    const bool isLast = pose + 1 == Poses.size();
    const float share = std::min(time / Poses[pose].Seconds, 1.0f);
    return Lerp(Poses[pose], !isLast ? Poses[pose + 1] : Poses[IsLooping ? 0 : pose], share * share * (3 - 2 * share));
}

// Templates dress it before any hook runs.
SpriteRenderer& Puppet::Sprite()
{
    if (!_sprite)
        _sprite = Object().Get<SpriteRenderer>();
    return *_sprite;
}

void Puppet::Wear(Pictures pictures, std::shared_ptr<TintBlock> ownerColors)
{
    _pictures = std::move(pictures);
    Sprite().OwnerColors = std::move(ownerColors);
    Sprite().Tint = Colors::White;
    Sprite().Glow = Colors::Clear;
    _flash = 0;
    ShowPicture();
}

void Puppet::Begin(const PuppetMotion& motion)
{
    // Taken before the motion and the time change, since PoseNow works from both. A first motion
    // has nothing to glide from, so its glide counts as done.
    if (_motion)
        _from = PoseNow();
    _glide = _motion ? 0 : 1;
    _motion = &motion;
    _time = 0;
    _ahead = motion.IsLooping ? Random::Range(0.0f, motion.Duration()) : 0;
    ShowPicture();
}

void Puppet::Play(const PuppetMotion& motion)
{
    Begin(motion);
    _movesItself = true;
}

void Puppet::Continue(const PuppetMotion& motion)
{
    if (_motion != &motion)
        Play(motion);
}

void Puppet::Show(const PuppetMotion& motion, float time)
{
    // A time that goes back means a new start, except in a loop, where it is only the next round.
    if (_motion != &motion || (time < _time && !motion.IsLooping))
        Begin(motion);
    _movesItself = false;
    _time = time;
}

bool Puppet::IsFinished() const
{
    return _motion && !_motion->IsLooping && _time >= _motion->Duration();
}

void Puppet::Face(bool goesAway, bool toTheLeft)
{
    if (IsToTheLeft() != toTheLeft) {
        const Vector3& scale = Object().LocalScale();
        Object().SetLocalScale({-scale.X, scale.Y, scale.Z});
    }
    if (_goesAway == goesAway)
        return;
    _goesAway = goesAway;
    ShowPicture();
}

void Puppet::Flash(const Color& color)
{
    _flash = 1;
    _flashColor = color;
}

void Puppet::Advance(float seconds)
{
    // Fades without a motion too: 0.15 seconds take it from 1 to 0.5.
    _flash = std::max(0.0f, _flash - seconds / FlashSeconds);
    Sprite().Glow = _flashColor.WithAlpha(_flash);
    if (!_motion)
        return;
    _glide = std::min(1.0f, _glide + seconds / GlideSeconds);
    if (_movesItself)
        _time += seconds * Speed;
    const PuppetPose pose = PoseNow();
    SpriteRenderer& sprite = Sprite();
    sprite.Stretch = pose.Stretch;
    sprite.Rise = pose.Rise;
    // Mirroring turns the roll round as well, so the sign changes to keep the lean forwards.
    sprite.Roll = IsToTheLeft() ? pose.Lean : -pose.Lean;
    sprite.Pivot.X = UsualPivot - pose.Reach;
}

PuppetPose Puppet::PoseNow() const
{
    const PuppetPose now = _motion->At(_time + _ahead);
    return _glide < 1 ? Lerp(_from, now, _glide) : now;
}

void Puppet::ShowPicture()
{
    const bool acts = _motion && _motion->IsAction && _pictures.Action;
    Sprite().Picture = acts ? _pictures.Action : _goesAway && _pictures.Back ? _pictures.Back : _pictures.Front;
}
