#pragma once
#include "reactive/Task.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class Assets;
class LoadingProgressTracker;
namespace QvSim
{
class MapData;
}

// The maps that can be played on: those of the game, and those that the player has made.
class GameAssetLibrary
{
public:
    explicit GameAssetLibrary(Assets& assets) : _assets(assets) {}

    std::map<std::string, std::shared_ptr<const std::string>, std::less<>> JsonMaps; // the game's documents, by name

    Task<> LoadAll(LoadingProgressTracker* progress = nullptr); // the loads are the tracker's "game_assets"
    std::vector<std::string> MapNames() const;                  // the game's first
    std::shared_ptr<const QvSim::MapData> ReadMap(const std::string& name) const; // throws when it can't be played on

private:
    Task<> Load(std::string address);

    Assets& _assets;
};
