#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace QvSim
{

struct ISimBuildingInstanceData;
struct ISimGorvaldAbilityInstanceData;
struct ISimGorvaldInstanceData;
struct ISimSlugInstanceData;
struct WorkerAgentDI;

// Kinds in the order of their slots, found by resource id. Of two with the same id, the later is found.
template <class Kind>
class DataInstanceLoadout
{
public:
    void Add(std::shared_ptr<const Kind> kind) { All.push_back(std::move(kind)); }
    int Count() const { return static_cast<int>(All.size()); }
    const Kind& operator[](int index) const { return *All[index]; }

    const Kind* TryGet(std::string_view resourceId) const
    {
        for (auto kind = All.rbegin(); kind != All.rend(); ++kind)
            if ((*kind)->ResourceId == resourceId)
                return kind->get();
        return nullptr;
    }

    std::vector<std::shared_ptr<const Kind>> All;
};

// All kinds that a player can use in a battle. Made before it, and only read in it.
struct SimPlayerLoadout {
    DataInstanceLoadout<ISimSlugInstanceData> Slugs;
    DataInstanceLoadout<ISimSlugInstanceData> SpecialSlugs; // only spawned directly: no tower, training or upgrades
    DataInstanceLoadout<ISimBuildingInstanceData> Buildings;
    DataInstanceLoadout<ISimGorvaldAbilityInstanceData> Abilities; // in slot order
    std::shared_ptr<const WorkerAgentDI> WorkerData;
    std::shared_ptr<const ISimGorvaldInstanceData> Gorvald; // none: no Gorvald and no abilities
};

} // namespace QvSim
