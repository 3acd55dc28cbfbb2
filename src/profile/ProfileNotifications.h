#pragma once
#include "profile/LocalProfile.h"
#include "reactive/Event.h"

// Tells screens that something of the profile has changed; never what is there already.
class ProfileNotifications
{
public:
    explicit ProfileNotifications(ILocalProfile& profile);

    Event<> OnAbilityInventoryChanged; // with a Gorvald that comes or goes
    Event<> OnBuildingInventoryChanged;
    Event<> OnGorvaldInventoryChanged;
    Event<> OnSlugInventoryChanged;
    Event<int, int> OnXPChanged; // difference, new total
    Event<int> OnPlayerLevelChanged;
    Event<int> OnCrownProgressChanged;

private:
    void OnItemsChanged(Data::ItemCategoryType category);

    DisposableGroup _ties;
};
