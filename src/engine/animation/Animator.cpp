#include "engine/animation/Animator.h"
#include "base/Log.h"
#include <algorithm>
#include <cmath>

void Animator::OnEnable()
{
    if (!_state && States && !States->States.empty())
        Enter(States->States.front());
}

void Animator::Play(std::string_view name)
{
    if (States)
        for (const AnimatorStates::State& state : States->States)
            if (state.Name == name)
                return Enter(state);
    Log::Warning("There is no animation " + std::string(name) + " for " + Object().Name + ".");
}

void Animator::Enter(const AnimatorStates::State& state)
{
    _state = &state;
    _time = 0;
    AnimationClipPtr clip = state.Clip;
    for (const ReplacedClip& replaced : Replaced)
        if (clip && replaced.Clip && replaced.Original == clip->Name)
            clip = replaced.Clip;
    _pose = clip ? ClipPose(clip, Object()) : ClipPose();
    if (clip)
        _pose.Show(0);
}

const std::string& Animator::StateName() const
{
    static const std::string none;
    return _state ? _state->Name : none;
}

float Animator::StateTime() const
{
    return _pose.Clip() && _pose.Clip()->Seconds > 0 ? _time / _pose.Clip()->Seconds : 1;
}

bool Animator::Has(NameKey parameter) const
{
    return States && std::ranges::any_of(States->Steps, [parameter](const AnimatorStates::Step& step) {
               return step.Parameter == parameter;
           });
}

bool Animator::Fits(const AnimatorStates::Step& step)
{
    using When = AnimatorStates::When;
    if (!step.From.empty() && step.From != _state->Name)
        return false;
    if (step.From.empty() && step.To == _state->Name && step.Condition != When::Triggered)
        return false; // it is where it leads to
    if (step.Condition == When::Ended)
        return !_state->IsLooping && StateTime() >= 1;
    float& value = _values[step.Parameter];
    switch (step.Condition) {
    case When::Triggered:
        return std::exchange(value, 0.0f) != 0; // a trigger is used up
    case When::IsTrue:
        return value != 0;
    case When::IsFalse:
        return value == 0;
    case When::Above:
        return value > step.Limit;
    default:
        return value < step.Limit;
    }
}

void Animator::Advance(float seconds)
{
    if (!_state || Speed == 0)
        return;
    _time += seconds * Speed;
    for (const AnimatorStates::Step& step : States->Steps)
        if (Fits(step)) {
            Play(step.To);
            return;
        }
    if (!_pose.Clip())
        return;
    float length = _pose.Clip()->Seconds;
    _pose.Show(_state->IsLooping && length > 0 ? std::fmod(_time, length) : std::min(_time, length));
}
