#pragma once
#include "reactive/Subject.h"
#include "schema/items_forms.h"

#include <span>

struct IItemInstance;

struct LoadoutChange {
    int LoadoutIndex = 0;
    Data::SavedLoadoutDataT Loadout;
};

// The player's saved loadouts. They are the save's own records, so that an item which is gone can't come back with the
// next save.
class LocalLoadouts
{
public:
    static constexpr int MaxLoadouts = 4;
    using Records = std::optional<std::vector<Data::SavedLoadoutDataT>>;

    explicit LocalLoadouts(Records& records) : _records(records) {}

    std::span<const Data::SavedLoadoutDataT> AllSavedLoadouts() const;
    const Observable<LoadoutChange>& OnLoadoutChanged() const { return _changed; }

    void SetLoadout(int index, Data::SavedLoadoutDataT loadout); // nothing beyond the last place
    void RemoveItem(const IItemInstance& item);                  // leaves its places empty

private:
    Records& _records;
    Subject<LoadoutChange> _changed;
};

using IReadOnlyLocalLoadouts = const LocalLoadouts;
