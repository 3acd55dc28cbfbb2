#pragma once
#include <string>

class SceneObject;
namespace QvSim
{
class MapData;
}

// Lays the ground of the map under the battle's object, in the look of the environment.
void BuildMapArt(SceneObject& arena, const QvSim::MapData& map, const std::string& envId);
