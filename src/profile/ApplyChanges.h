#pragma once
#include "schema/profile_forms.h"

class IProfileAnalytics;
class ItemInstanceFactory;
class LocalInventory;
class LocalProfile;
namespace Data
{
struct LocalSaveDataT;
}

// Where changes of the profile go: into the save first, then into what screens see, then into the reports.
struct ProfileParts {
    Data::LocalSaveDataT& Save;
    LocalProfile& Profile;
    const ItemInstanceFactory& Items;
    IProfileAnalytics& Analytics;
};

// Applies them as they are, in a fixed order.
void ApplyChanges(const Profile::XResponseT& changes, const ProfileParts& parts);

// Shows an item of the save among the player's. One that the game no longer has stays in the save only. A Gorvald that
// comes without abilities rolls some, and keeps them.
void ShowItem(Data::ItemInstanceDataT& item, LocalInventory& inventory, const ItemInstanceFactory& items);
