#pragma once
#include "profile/ProfileInterface.h"

// Remembers which hints the player does not want to see again.
class TooltipPersistenceManager
{
public:
    TooltipPersistenceManager(LocalSaveManager& save, ProfileInterface& profile) : _save(save), _profile(profile) {}

    bool ShouldShowTooltip(const std::string& tooltipId) const;
    void SetNoShow(const std::string& tooltipId) { _profile.SetNoShowTooltip(tooltipId); }
    void ClearNoShowTooltips();

private:
    LocalSaveManager& _save;
    ProfileInterface& _profile;
};
