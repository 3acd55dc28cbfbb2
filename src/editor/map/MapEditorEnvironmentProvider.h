#pragma once
#include "data/maps/TileTypeEncoder.h"
#include "look/assets/ArenaEnvironments.h"
#include "reactive/Event.h"
#include "stage/ground/SinglePropData.h"

#include <map>

namespace QvEd
{
// In which look the map is shown. Maps do not store it: levels choose their own.
class MapEditorEnvironmentProvider
{
public:
    MapEditorEnvironmentProvider(const ArenaEnvironments& all, Assets& assets);

    Event<> OnEnvironmentChanged;
    Event<> OnHeightsChanged; // of props

    const std::vector<std::string>& EnvironmentIds() const { return _all.Keys(); }
    const std::string& EnvironmentId() const { return _id; }
    const Data::ArenaEnvironmentData& Environment() const { return *_all.Get(_id); }
    void LoadEnvironment(const std::string& id);

    // The editor's own copy: what is changed here lasts as long as the editor.
    const SinglePropData& Props() const { return _props.at(_id); }
    float HeightOn(QvSim::TileTerrainType terrain) const;
    void SetHeightOn(QvSim::TileTerrainType terrain, float height);

private:
    static float SinglePropData::* HeightOf(QvSim::TileTerrainType terrain);

    const ArenaEnvironments& _all;
    Assets& _assets;
    std::string _id;
    std::map<std::string, SinglePropData> _props; // of those that were shown
};
} // namespace QvEd
