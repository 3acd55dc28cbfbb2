#pragma once
#include "encounters/ArenaConfig.h"
#include "reactive/Task.h"

#include <cstdint>

namespace Data
{
struct IslandData;
}

// The screens of the menu that have a tab of their own.
enum class MainMenuTab : std::int32_t { Cavern, WorldMap, Multiplayer, Inventory, Crafting, Debug };

// Leads from one scene of the game to the next, behind the loading screen. One switch runs at a time: another one that
// is asked for meanwhile fails with a SceneSwitchRefused, and changes nothing. A battle that can't be loaded leads into
// the menu, where the player is told.
class ISceneManager
{
public:
    virtual ~ISceneManager() = default;
    virtual Task<> LoadArena(ArenaConfig battle) = 0;
    virtual Task<> LoadHomeMenu(MainMenuTab tab) = 0;
    // Home, with this island's screen open, which shows the level as won only now.
    virtual Task<> LoadHomeMenu(const Data::IslandData& island, std::string wonLevelId = {}) = 0;
    virtual Task<> LoadMapEditor() = 0;
    virtual Task<> LoadUpdateScene() = 0; // which tells the player that this version is too old
    virtual void ReloadGame() = 0;        // starts it anew, as if it had just been opened
    virtual bool IsSwitching() const = 0;
};

class SceneSwitchRefused final : public std::runtime_error
{
public:
    SceneSwitchRefused() : std::runtime_error("Another scene is being loaded") {}
};
