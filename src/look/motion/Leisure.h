#pragma once
#include "engine/scene/Component.h"
#include "reactive/Disposable.h"

class Engine;

// For screens where things move only to be looked at: once nobody has touched the game for ten seconds, the picture is
// drawn less often, which spares the battery.
class Leisure final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

private:
    Engine* _engine = nullptr;
    double _age = 0; // in seconds: what has just come is looked at
    bool _isAtLeisure = false;
    Disposable _rest;
};
