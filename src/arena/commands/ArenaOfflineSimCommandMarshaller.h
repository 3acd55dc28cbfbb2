#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"

// Gives the orders of this device their frame when nobody else plays along: the next one.
class ArenaOfflineSimCommandMarshaller final : public Injectable
{
public:
    void Inject(Container& services) override;

private:
    DisposableGroup _disposer;
};
