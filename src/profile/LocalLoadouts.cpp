#include "profile/LocalLoadouts.h"

#include "items/instances/ItemInstances.h"

using Data::ItemCategoryType;

namespace
{
// False when it was not there.
bool Blank(std::optional<std::vector<std::string>>& places, const std::string& instanceId)
{
    if (!places || std::ranges::find(*places, instanceId) == places->end())
        return false;
    std::ranges::replace(*places, instanceId, std::string());
    return true;
}

bool Blank(Data::SavedLoadoutDataT& loadout, const ItemInstanceDefinition& item)
{
    switch (item.ItemCategory) {
    case ItemCategoryType::Unit:
        return Blank(loadout.UnitIds, item.InstanceId);
    case ItemCategoryType::GorvaldAbility:
        return Blank(loadout.GorvaldAbilityIds, item.InstanceId);
    case ItemCategoryType::Building:
        return Blank(loadout.TowerIds, item.InstanceId);
    case ItemCategoryType::Gorvald:
        if (loadout.GorvaldId != item.InstanceId)
            return false;
        loadout.GorvaldId = "";
        return true;
    }
    return false;
}
} // namespace

std::span<const Data::SavedLoadoutDataT> LocalLoadouts::AllSavedLoadouts() const
{
    return _records ? std::span<const Data::SavedLoadoutDataT>(*_records) : std::span<const Data::SavedLoadoutDataT>();
}

void LocalLoadouts::SetLoadout(int index, Data::SavedLoadoutDataT loadout)
{
    if (index < 0 || index >= MaxLoadouts)
        return;
    const auto place = static_cast<std::size_t>(index);
    std::vector<Data::SavedLoadoutDataT>& records = _records ? *_records : _records.emplace();
    if (records.size() <= place)
        records.resize(place + 1);
    records[place] = loadout;
    _changed.Publish({index, std::move(loadout)});
}

void LocalLoadouts::RemoveItem(const IItemInstance& item)
{
    for (int index = 0; index < std::ssize(AllSavedLoadouts()); ++index) {
        Data::SavedLoadoutDataT& loadout = (*_records)[static_cast<std::size_t>(index)];
        if (Blank(loadout, item.ItemDef))
            _changed.Publish({index, loadout});
    }
}
