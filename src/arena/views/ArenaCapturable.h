#pragma once
#include "engine/draw/WorldRenderer.h"

class ArenaFeedback;
namespace QvSim
{
class ICapturableEntity;
class SimTeam;
class SimWorld;
} // namespace QvSim

// A ring around a site that fills while slugs take it over, in the colour of those who do.
class ArenaCapturable final : public WorldRenderer
{
public:
    ArenaCapturable() { Layer = WorldLayer::Marks; }

    void Inject(Container& services) override;
    void Watch(const QvSim::ICapturableEntity& site, float ringSize);
    void Captured(const QvSim::SimTeam* team); // none: it was released

    void Update() override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    Color CapturersColor() const;

    float _size = 1; // in the world
    Container* _services = nullptr;
    QvSim::SimWorld* _world = nullptr;
    ArenaFeedback* _feedback = nullptr;
    PicturePtr _ring;
    const QvSim::ICapturableEntity* _site = nullptr;
    float _completion = 0;
    bool _isGrowing = false;
};
