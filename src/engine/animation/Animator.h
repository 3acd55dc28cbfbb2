#pragma once
#include "engine/animation/Animated.h"
#include "engine/animation/ClipPose.h"
#include "engine/animation/NameKey.h"
#include <map>

// The states of an animator and what leads from one to another. Shared by all objects of a kind.
struct AnimatorStates {
    struct State {
        std::string Name;
        AnimationClipPtr Clip;
        bool IsLooping = false;
    };
    enum class When { Triggered, IsTrue, IsFalse, Above, Below, Ended };
    struct Step {
        std::string From; // empty: from any state
        std::string To;
        When Condition = When::Ended; // the clip has played to its end
        NameKey Parameter{};
        float Limit = 0;
    };
    std::vector<State> States; // the first one is played at the start
    std::vector<Step> Steps;   // the first that fits is taken
};

// Plays the state that its parameters lead to, or that is asked for by name.
class Animator final : public Animated
{
public:
    explicit Animator(std::shared_ptr<const AnimatorStates> states = nullptr) : States(std::move(states)) {}

    std::shared_ptr<const AnimatorStates> States;
    float Speed = 1; // 0 freezes it

    // Clips that stand in for those of the states, under the names of these.
    struct ReplacedClip {
        std::string Original;
        AnimationClipPtr Clip;
    };
    std::vector<ReplacedClip> Replaced;

    void Play(std::string_view state); // from its start; an unknown one is logged
    const std::string& StateName() const;
    float StateTime() const; // in lengths of the clip: 1 at its end, 2.5 in the third turn of a loop

    bool Has(NameKey parameter) const;
    void SetTrigger(NameKey parameter) { _values[parameter] = 1; }
    void SetNumber(NameKey parameter, float value) { _values[parameter] = value; }

    void OnEnable() override;
    void Advance(float seconds) override;

private:
    void Enter(const AnimatorStates::State& state);
    bool Fits(const AnimatorStates::Step& step);

    const AnimatorStates::State* _state = nullptr;
    ClipPose _pose;
    float _time = 0;
    std::map<NameKey, float> _values; // of the parameters
};
