#include "party/account/LocalSavePlayerInfoService.h"

#include "base/Random.h"
#include "base/Text.h"

namespace
{
constexpr int NumbersForNewPlayers = 9999;

std::string& DisplayNameIn(LocalSaveManager& save)
{
    auto& information = save.Data().PlayerInformation;
    if (!information)
        information.emplace();
    if (!information->DisplayName)
        information->DisplayName.emplace();
    return *information->DisplayName;
}
} // namespace

LocalSavePlayerInfoService::LocalSavePlayerInfoService(LocalSaveManager& save) : _saveManager(save)
{
    std::string& name = DisplayNameIn(save);
    if (name.empty())
        name = Format("Player{0}", Random::Range(0, NumbersForNewPlayers));
    save.Save().Forget();
    _username.Set(name);
}

Task<bool> LocalSavePlayerInfoService::UpdateUsername(std::string newUsername)
{
    DisplayNameIn(_saveManager) = newUsername;
    _saveManager.Save().Forget(); // which tells the player itself when it fails
    _username.Set(std::move(newUsername));
    return CompletedTask(true);
}
