#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Task.h"

// Where a player arrives when all is loaded.
class SceneGame final : public Injectable
{
public:
    void Inject(Container& services) override { _services = &services; }

    Task<> GoToFirstDestination();

private:
    Task<> PlayFirstBattle();

    Container* _services = nullptr;
};
