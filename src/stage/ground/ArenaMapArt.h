#pragma once
#include <string>

class SceneObject;
namespace QvSim
{
class MapData;
}

// Lays the ground of the map under the battle's object, which stands at the origin, and places its props, in the look
// of the environment.
void BuildMapArt(SceneObject& arena, const QvSim::MapData& map, const std::string& environmentId);
