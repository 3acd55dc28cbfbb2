#pragma once
#include "engine/math/Vector3.h"

#include <span>

// Who walks about in a place. Buildings that hide somebody let them shine through.
class ICrowd
{
public:
    virtual ~ICrowd() = default;
    virtual std::span<const Vector3> Places() const = 0;
};
