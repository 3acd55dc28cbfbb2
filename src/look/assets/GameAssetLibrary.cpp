/*
 * Gathers the game's own map documents in memory and turns a named map into data for a battle.
 * LoadAll fills JsonMaps, so it has to finish before MapNames and ReadMap can know the game's
 * maps. Maps of the player are looked up on disk at the time of the call. Where both have the same
 * name, the game's map wins in both methods.
 */
#include "look/assets/GameAssetLibrary.h"

#include "base/Files.h"
#include "base/Text.h"
#include "data/loading/LoadingProgressTracker.h"
#include "data/maps/MapFiles.h"
#include "data/maps/SerializedMapData.h"
#include "engine/assets/Assets.h"
#include "sim/maps/MapData.h"

#include <filesystem>
#include <stdexcept>

Task<> GameAssetLibrary::LoadAll(LoadingProgressTracker* progress)
{
    std::vector<Task<>> loads;
    for (const Catalogue::Entry* map : _assets.Locations("JsonMaps", Catalogue::Kind::Text))
        loads.push_back(Load(map->Address));
    if (progress)
        progress->AddTasks("game_assets", loads);
    return All(std::move(loads));
}

// The address is taken by value, because the coroutine still needs it after the wait.
Task<> GameAssetLibrary::Load(std::string address)
{
    const std::shared_ptr<const std::string> document = co_await _assets.Load<std::string>(address);
    // "JsonMaps/foo" is kept as "foo". Without a slash, rfind gives npos, which wraps to 0 when 1
    // is added, so the whole address is the name.
    JsonMaps[address.substr(address.rfind('/') + 1)] = document;
}

std::vector<std::string> GameAssetLibrary::MapNames() const
{
    std::vector<std::string> names;
    for (const auto& [name, document] : JsonMaps)
        names.push_back(name);
    for (const std::string& path : QvEd::MapFiles::List())
        if (const std::string name = std::filesystem::path(path).stem(); !JsonMaps.contains(name))
            names.push_back(name);
    return names;
}

std::shared_ptr<const QvSim::MapData> GameAssetLibrary::ReadMap(const std::string& name) const
{
    std::string text;
    if (const auto own = JsonMaps.find(name); own != JsonMaps.end())
        text = *own->second;
    else if (const auto path = QvEd::MapFiles::PathFor(name))
        if (auto file = Files::Read(*path))
            text = std::move(*file);
    // An unknown name, a file that can't be read and an empty document all end here.
    if (text.empty())
        throw std::runtime_error("Could not find json map with name: " + name);
    auto document = QvEd::ReadMapDocument(text);
    if (!document)
        throw std::runtime_error(Format("Failed to parse json map: {0}: {1}", name, document.Why()));
    if (document->nexii.size() < 2)
        throw std::runtime_error(Format("Failed to parse json map: {0}: a battle takes two nexuses", name));
    return QvSim::MapData::Own(std::move(*document));
}
