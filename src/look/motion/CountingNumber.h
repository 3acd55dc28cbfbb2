#pragma once
#include "engine/scene/Component.h"

class Clock;

// Beside a Text: a number that counts up or down to its new value in half a second, if it is seen.
class CountingNumber final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void CountTo(int amount);
    void Show(int amount);                 // at once
    int Amount() const { return _amount; } // which it shows, or counts to

    void Inject(Container& services) override;
    void Update() override;

private:
    void Write(int shown);

    Clock* _clock = nullptr;
    int _amount = 0;
    int _from = 0;
    int _shown = 0;
    float _seconds = 1; // since it began to count
};
