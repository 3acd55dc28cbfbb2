#pragma once
#include "engine/scene/Component.h"

#include <string>

class ArenaAssetLibrary;
class Dropdown;

// The lands in which a battle can take place, by name. The first one is chosen at the beginning.
class HomeUIEnvironmentDropdown final : public Component
{
public:
    Dropdown* Choice = nullptr; // set by the template

    std::string SelectedEnvironmentResLoc() const; // its id; empty when there is none

    void Inject(Container& services) override;

private:
    const ArenaAssetLibrary* _assets = nullptr;
};
