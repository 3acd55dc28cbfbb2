/*
 * Moves a written number to a new amount: CountTo notes the start and sets the time back, and
 * Update writes a value each frame until the time is up.
 */
#include "look/motion/CountingNumber.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace
{
constexpr float CountingSeconds = 0.5f;
}

void CountingNumber::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void CountingNumber::CountTo(int amount)
{
    if (amount == _amount)
        return;
    if (!IsActive()) // nobody would see it until much later
        return Show(amount);
    // From the number now seen, so a new target in mid-count causes no jump.
    _from = _shown;
    _amount = amount;
    _seconds = 0;
}

void CountingNumber::Show(int amount)
{
    _amount = amount;
    _seconds = CountingSeconds;
    Write(amount);
}

void CountingNumber::Update()
{
    if (_seconds >= CountingSeconds)
        return;
    _seconds += _clock->UnscaledFrameTime();
    // Squared below, so the count slows towards its end: from 0 to 100, half the time already
    // shows 75.
    const double left = std::max(0.0f, 1 - _seconds / CountingSeconds);
    Write(_amount - static_cast<int>((double(_amount) - _from) * left * left));
}

void CountingNumber::Write(int shown)
{
    _shown = shown;
    Object().Get<Text>()->Set(std::to_string(shown));
}
