#pragma once
#include "engine/scene/Component.h"

class Clock;
class Keyboard;

// While it is there, its object takes no touch, nor does anything below that, and Escape doesn't close it. It goes as
// soon as who presses there can only mean what he sees.
class Calm final : public Component
{
public:
    using Listed = Calm;

    // For what comes unasked. Who is tapping at that moment means what lay there before: he has to stop for a pause, or
    // to have seen it for so long that he means it. Who isn't has only to see it. Asked again, it begins anew.
    static void Await(SceneObject& object, float pause = 0.5f, float atMost = 0.8f);
    static bool IsAwaited(const SceneObject& object); // or of something above it

    void NoteTouch(); // anywhere

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    const Keyboard* _keyboard = nullptr;
    bool _isTapping = false; // then each touch begins the pause anew
    float _pause = 0;
    float _left = 0;
    float _leftAtMost = 0;
};
