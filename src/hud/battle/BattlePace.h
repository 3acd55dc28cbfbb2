#pragma once
#include "engine/scene/Component.h"
#include "reactive/Disposable.h"

class ArenaObservables;
class Engine;

// What the device does meanwhile. While the battle runs, its display stays on, also for who only looks. While it is
// paused, all stands still, nothing has to be drawn, and the display may sleep.
class BattlePace final : public Component
{
public:
    void Inject(Container& services) override;

private:
    void Follow();

    const ArenaObservables* _battle = nullptr;
    Engine* _engine = nullptr;
    Disposable _pace;
};
