#pragma once
#include "engine/scene/Component.h"

struct SinglePropData;
namespace QvSim
{
struct MODProp;
}

// A tree, a rock or a flower of a map.
class ArenaProp final : public Component
{
public:
    static ArenaProp& AddTo(SceneObject& parent, const QvSim::MODProp& prop, const SinglePropData& props);
    void SetHeight(const SinglePropData& props, std::uint16_t encodedTile); // that of the terrain below it

private:
    void SetupProp(const QvSim::MODProp& prop, const SinglePropData& props);
};
