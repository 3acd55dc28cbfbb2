/*
 * Fills and counts the pen's entries. Only the first _count units are waiting; those behind are
 * spent ones whose memory Add reuses before the vector grows.
 */
#include "sim/players/TrainedSlugPen.h"

#include "sim/kinds/ISimSlugInstanceData.h"

namespace QvSim
{

TrainedUnit& TrainedSlugPen::Add(const ISimSlugInstanceData& kind, const SlugStats& stats, int rank, int amount)
{
    if (_count == static_cast<int>(_units.size()))
        _units.emplace_back();
    TrainedUnit& unit = _units[_count++];
    unit.SlugDI = &kind;
    unit.Stats.ResetToDistilled(stats);
    unit.Rank = rank;
    unit.Amount = amount;
    // A reused entry may still carry the health of its former slugs, so every field is set anew.
    unit.HealthOverride.reset();
    ++Changes;
    return unit;
}

int TrainedSlugPen::GetSlugCount(std::string_view resourceId) const
{
    int count = 0;
    // Sums amounts, not entries: two entries of 3 and 2 slugs count as 5.
    for (const TrainedUnit& unit : Waiting())
        if (unit.SlugDI->ResourceId == resourceId)
            count += unit.Amount;
    return count;
}

int TrainedSlugPen::CountSlugs() const
{
    int count = 0;
    for (const TrainedUnit& unit : Waiting())
        count += unit.Amount;
    return count;
}

} // namespace QvSim
