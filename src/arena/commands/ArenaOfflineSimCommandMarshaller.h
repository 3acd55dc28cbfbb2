#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"

// Hands the orders of this device to the battle when nobody else plays along.
class ArenaOfflineSimCommandMarshaller final : public Injectable
{
public:
    void Inject(Container& services) override;

private:
    DisposableGroup _disposer;
};
