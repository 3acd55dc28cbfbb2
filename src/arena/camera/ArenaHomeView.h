#pragma once
#include "engine/math/Rectangle.h"
#include "engine/scene/Component.h"

class ArenaCameraViewController;
class Camera;
class IFieldCover;
class Screen;
namespace QvSim
{
class SimWorld;
}

// Finds the view with which a battle begins: both nexuses with their slots, beside the interface. For a
// screen that is turned or gets another size it finds another one.
class ArenaHomeView final : public Component
{
public:
    void Begin(); // with the interface as it is laid out by now

    void Inject(Container& services) override;
    void Update() override;

private:
    void Find();

    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    const QvSim::SimWorld* _world = nullptr;
    const IFieldCover* _interface = nullptr;
    ArenaCameraViewController* _view = nullptr;
    Rectangle _room; // of the screen, for which the interface is laid out
    bool _hasBegun = false;
    bool _isOld = false;
};
