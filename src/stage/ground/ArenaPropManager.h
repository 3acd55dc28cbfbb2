#pragma once
#include "engine/scene/Component.h"

#include <vector>

class Clock;
class SpriteRenderer;
namespace QvSim
{
class MapData;
struct MODProp;
} // namespace QvSim

// The trees, rocks and flowers of a map. What is soft sways a little in the wind.
class ArenaPropManager final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

    void PlaceAll(const QvSim::MapData& map, const std::string& environmentId);

private:
    struct Swaying {
        SpriteRenderer* Sprite; // of an object below this one
        float Phase;
        float Degrees;
    };
    void Place(const QvSim::MODProp& prop, const std::string& folder);

    Container* _services = nullptr;
    const Clock* _clock = nullptr;
    std::vector<Swaying> _swaying;
    float _time = 0;
};
