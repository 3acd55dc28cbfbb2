#pragma once
#include "base/FixedVector2.h"
#include "sim/systems/SimSystem.h"

#include <vector>

namespace QvSim
{

class SimWorld;
class UnitAgent;

// Pushes slugs apart that overlap. Each pair meets twice, and what a meeting changes counts for the next one at once.
class SlugSpacingSystem final : public SimSystem
{
public:
    explicit SlugSpacingSystem(SimWorld& world);
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    bool MayTouchAny(std::size_t slug, std::size_t first) const;
    void Meet(std::size_t a, std::size_t b);

    SimWorld& _world;
    std::vector<UnitAgent*> _slugs; // the living ones
    // Where they stand and how far they reach, raw and close together, for every one looks at every other.
    std::vector<std::int32_t> _x;
    std::vector<std::int32_t> _y;
    std::vector<std::int32_t> _radius;
};

} // namespace QvSim
