#include "engine/animation/Puppet.h"
#include "base/Random.h"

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
    _flash = 0;
    ShowPicture();
}

void Puppet::Play(const PuppetMotion& motion)
{
    if (_motion)
        _from = PoseNow();
    _glide = _motion ? 0 : 1;
    _motion = &motion;
    _pose = 0;
    // A crowd must not bob in step.
    _time = motion.IsLooping ? Random::Range(0.0f, motion.Poses[0].Seconds) : 0;
    _isFinished = false;
    ShowPicture();
}

void Puppet::PlayNext(std::span<const PuppetMotion> motions)
{
    Play(motions[_turn++ % motions.size()]);
}

void Puppet::Continue(const PuppetMotion& motion)
{
    if (_motion != &motion)
        Play(motion);
}

void Puppet::Face(bool goesAway, bool toTheLeft)
{
    if (_goesAway == goesAway && _isToTheLeft == toTheLeft)
        return;
    if (_isToTheLeft != toTheLeft) {
        const Vector3& scale = Object().LocalScale();
        Object().SetLocalScale({-scale.X, scale.Y, scale.Z});
    }
    _goesAway = goesAway;
    _isToTheLeft = toTheLeft;
    ShowPicture();
}

void Puppet::Flash(const Color& color)
{
    _flash = 1;
    _flashColor = color;
}

void Puppet::Advance(float seconds)
{
    if (_flash > 0) {
        _flash = std::max(0.0f, _flash - seconds / FlashSeconds);
        Sprite().Tint = ::Lerp(Colors::White, _flashColor, _flash);
    }
    if (!_motion || (_isFinished && _glide >= 1))
        return;
    _glide = std::min(1.0f, _glide + seconds / GlideSeconds);
    _time += seconds * Speed;
    while (!_isFinished && _time >= _motion->Poses[_pose].Seconds) {
        const bool isLast = _pose + 1 == _motion->Poses.size();
        _isFinished = isLast && !_motion->IsLooping;
        _time -= _motion->Poses[_pose].Seconds;
        if (!_isFinished)
            _pose = isLast ? 0 : _pose + 1;
    }
    Show(PoseNow());
}

PuppetPose Puppet::PoseNow() const
{
    const std::span<const PuppetPose> poses = _motion->Poses;
    const PuppetPose& pose = poses[_pose];
    const bool isLast = _pose + 1 == poses.size();
    const PuppetPose& next = !isLast ? poses[_pose + 1] : _motion->IsLooping ? poses[0] : pose;
    const float share = _isFinished ? 1 : _time / pose.Seconds;
    const PuppetPose now = Lerp(pose, next, share * share * (3 - 2 * share));
    return _glide < 1 ? Lerp(_from, now, _glide) : now;
}

void Puppet::ShowPicture()
{
    const bool acts = _motion && _motion->IsAction && _pictures.Action;
    Sprite().Picture = acts ? _pictures.Action : _goesAway && _pictures.Back ? _pictures.Back : _pictures.Front;
}

void Puppet::Show(const PuppetPose& pose)
{
    Sprite().Stretch = pose.Stretch;
    Sprite().Rise = pose.Rise;
    Sprite().Roll = _isToTheLeft ? pose.Lean : -pose.Lean;
    Sprite().Pivot.X = UsualPivot - pose.Reach;
}
