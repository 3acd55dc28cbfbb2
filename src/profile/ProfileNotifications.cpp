#include "profile/ProfileNotifications.h"

using Data::ItemCategoryType;

namespace
{
// The changes alone, without the value that is there.
template <class T>
Observable<T> ChangesOf(const SavedValue<T>& value)
{
    return value.SkipWhile([isFirst = true](const T&) mutable { return std::exchange(isFirst, false); });
}
} // namespace

ProfileNotifications::ProfileNotifications(ILocalProfile& profile)
{
    const auto hear = [this](const std::shared_ptr<IItemInstance>& item) {
        OnItemsChanged(item->ItemDef.ItemCategory);
    };
    profile.Inventory.OnItemAdded().Subscribe(hear).AddTo(_ties);
    profile.Inventory.OnItemRemoved().Subscribe(hear).AddTo(_ties);
    profile.OnPlayerXPChanged()
        .Subscribe([this](const PlayerXPChange& change) { OnXPChanged.Publish(change.DeltaXP, change.NewTotal); })
        .AddTo(_ties);
    ChangesOf(profile.ReactivePlayerLevel())
        .Subscribe([this](int level) { OnPlayerLevelChanged.Publish(level); })
        .AddTo(_ties);
    ChangesOf(profile.ReactiveCrownChestProgress())
        .Subscribe([this](int crowns) { OnCrownProgressChanged.Publish(crowns); })
        .AddTo(_ties);
}

void ProfileNotifications::OnItemsChanged(ItemCategoryType category)
{
    switch (category) {
    case ItemCategoryType::Unit:
        return OnSlugInventoryChanged.Publish();
    case ItemCategoryType::Building:
        return OnBuildingInventoryChanged.Publish();
    case ItemCategoryType::Gorvald:
        OnGorvaldInventoryChanged.Publish();
        return OnAbilityInventoryChanged.Publish();
    case ItemCategoryType::GorvaldAbility:
        return;
    }
}
