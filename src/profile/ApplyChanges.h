#pragma once
#include "schema/profile_forms.h"

class IProfileAnalytics;
class ItemInstanceFactory;
class LocalProfile;

// Applies changes to the profile as they are, in a fixed order, and reports them.
void ApplyChanges(const Profile::XResponseT& changes, LocalProfile& profile, const ItemInstanceFactory& items,
                  IProfileAnalytics& analytics);
