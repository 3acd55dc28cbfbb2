#pragma once
#include "engine/math/Color.h"
#include "engine/ui/PointerHandlers.h"
#include "sim/entities/EntityRef.h"

class ArenaCommandInterface;
class Camera;
class HudHint;
class Image;
class Text;
namespace QvSim
{
class SimWorld;
class UnitTower;
} // namespace QvSim

// Orders one more batch of slugs from one of the local player's towers, and shows how far the tower is with those that
// were ordered before.
class UITrainSlugButton final : public Component, public IPressHandler
{
public:
    QvSim::EntityRef Tower;   // set by the template, like what follows
    Handle<SceneObject> Sign; // over the tower, with the number of the card; none where there is one tower alone
    Text* TextQueued = nullptr;
    Image* ProgressBar = nullptr;

    void PressedTrain();

    void Inject(Container& services) override;
    void Awake() override { Refresh(); }
    void LateUpdate() override;
    void OnPointerPress(const PointerEvent& event) override; // tells why it is locked
    bool TakesQuickPresses() const override { return true; }

private:
    void Refresh(); // after each step of the battle

    ArenaCommandInterface* _orders = nullptr;
    HudHint* _hint = nullptr;
    QvSim::SimWorld* _world = nullptr;
    const Camera* _camera = nullptr;
};

UITrainSlugButton& AddTrainSlugButton(SceneObject& group, const QvSim::UnitTower& tower, const Color& owner,
                                      int number = 0);
