#include "menus/developer/HomeUIEnvironmentDropdown.h"

#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/widgets/Dropdown.h"

void HomeUIEnvironmentDropdown::Inject(Container& services)
{
    _assets = &services.Get<ArenaAssetLibrary>();
    Choice->Clear();
    Choice->Add(_assets->ArenaEnvironments.Keys());
    Choice->SetQuietly(0);
}

std::string HomeUIEnvironmentDropdown::SelectedEnvironmentResLoc() const
{
    const auto& environments = _assets->ArenaEnvironments.Keys();
    const auto chosen = static_cast<std::size_t>(Choice->Get());
    return chosen < environments.size() ? environments[chosen] : "";
}
