#pragma once
#include "engine/scene/Component.h"

class Clock;

// While it is there, its object takes no touch, nor does anything below that. It goes when nobody has touched the
// screen for a while.
class Calm final : public Component
{
public:
    using Listed = Calm;

    // For what comes unasked: who taps on at that moment means what lay there before. Asked again, it begins anew.
    static void Await(SceneObject& object, float seconds = 0.5f);
    static bool IsAwaited(const SceneObject& object); // or of something above it

    void NoteTouch() { _left = _seconds; } // anywhere

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    float _seconds = 0;
    float _left = 0;
};
