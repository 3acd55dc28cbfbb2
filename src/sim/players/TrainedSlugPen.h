#pragma once
#include "sim/state/State.h"
#include "sim/stats/SlugStats.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace QvSim
{

struct ISimSlugInstanceData;

// Slugs that were trained together, with the stats and rank of that moment.
struct TrainedUnit {
    const ISimSlugInstanceData* SlugDI = nullptr;
    SlugStats Stats;
    int Rank = 0;
    int Amount = 1;
    std::optional<int> HealthOverride; // lifted from the field: they come back with the health they had

    using State = StateOf<&TrainedUnit::SlugDI, &TrainedUnit::Stats, &TrainedUnit::Rank, &TrainedUnit::Amount,
                          &TrainedUnit::HealthOverride>;
};

// The trained slugs of a player that wait to be sent into the field.
class TrainedSlugPen
{
public:
    TrainedSlugPen() { _units.reserve(UsualSize); }

    // The entry to fill: it keeps the stats as they are now.
    TrainedUnit& Add(const ISimSlugInstanceData& kind, const SlugStats& stats, int rank, int amount);
    // Calls spawn(entry) for each, which answers how many of its slugs found room in the field. The rest stays.
    template <class Spawn>
    void Release(Spawn spawn);

    int GetSlugCount(std::string_view resourceId) const;
    int CountSlugs() const; // of all kinds
    bool IsEmpty() const { return _count == 0; }
    std::span<const TrainedUnit> Waiting() const { return std::span(_units).first(static_cast<std::size_t>(_count)); }
    int Count() const { return _count; } // entries, whatever their amount
    const TrainedUnit& operator[](int index) const { return _units[index]; }

    std::uint32_t Changes = 0; // grows with every change, for views that follow the counts

private:
    static constexpr std::size_t UsualSize = 64; // room made at set-up; a fuller pen makes more and keeps it

    std::vector<TrainedUnit> _units; // entries beyond the count are kept for reuse
    int _count = 0;

public:
    using State = StateOf<&TrainedSlugPen::Waiting>;
};

template <class Spawn>
void TrainedSlugPen::Release(Spawn spawn)
{
    int kept = 0;
    for (int i = 0; i < _count; ++i) {
        TrainedUnit& unit = _units[i];
        unit.Amount -= spawn(std::as_const(unit));
        if (unit.Amount <= 0)
            continue;
        if (kept != i)
            std::swap(_units[kept], unit);
        ++kept;
    }
    _count = kept;
    ++Changes;
}

} // namespace QvSim
