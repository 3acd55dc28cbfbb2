#pragma once
#include "sim/queriers/CrowdIndex.h"
#include "sim/systems/SimSystem.h"

#include <vector>

namespace QvSim
{

class UnitAgent;

// Pushes slugs apart that overlap. Each pair meets twice, and what a meeting changes counts for the next one at once.
class SlugSpacingSystem final : public SimSystem
{
public:
    explicit SlugSpacingSystem(SimWorld& world);
    void Update(Fixed deltaSeconds, std::int64_t frame) override;

private:
    void MeetBlock(int slug, int first);
    void Meet(int a, int b);

    std::vector<UnitAgent*> _slugs; // the living ones
    CrowdIndex _crowd;
};

} // namespace QvSim
