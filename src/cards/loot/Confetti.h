#pragma once
#include "engine/ui/Graphic.h"

class Clock;

// Paper snippets that flutter down through its rectangle, once.
class Confetti final : public Graphic
{
public:
    Confetti() { TakesHits = false; }

    void Inject(Container& services) override;
    void Update() override;
    void Draw(DrawList& list, const Rectangle& area) override;

private:
    const Clock* _clock = nullptr;
    float _seconds = 0;
};
