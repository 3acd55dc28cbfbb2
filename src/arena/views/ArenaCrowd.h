#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"
#include "stage/rigs/ICrowd.h"

#include <vector>

// The slugs that are alive, as of the last step of the battle.
class ArenaCrowd final : public Injectable, public ICrowd
{
public:
    void Inject(Container& services) override;
    std::span<const Vector3> Places() const override { return _places; }

private:
    std::vector<Vector3> _places;
    DisposableGroup _ties;
};
