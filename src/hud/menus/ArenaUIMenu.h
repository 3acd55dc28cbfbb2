#pragma once
#include "engine/draw/Picture.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "reactive/ReactiveProperty.h"

#include <functional>
#include <optional>

class Camera;
class Text;
class UIRect;

// One thing that a world menu offers.
struct MenuOption {
    std::string Name; // of its object
    PicturePtr Picture;
    std::string Label;
    std::string Plate = "button_blue";
    std::optional<int> Cost = {}; // in energy: what is too dear can't be pressed
    std::function<void()> Choose;
};

// The panel that opens beside a building or site and offers what can be done there. It follows the building, stays on
// the screen, and closes when something was chosen or the building is gone.
class ArenaUIMenu final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* Title = nullptr; // set by the template, like the next one
    SceneObject* Options = nullptr;

    // In place of what it showed before. The building reaches up to that height in the world.
    void Open(SceneObject& building, float height, std::string title);
    void Offer(MenuOption option); // at the end
    void Hide();

    void Inject(Container& services) override;
    void LateUpdate() override;

private:
    void Place();

    Camera* _camera = nullptr;
    ReactiveProperty<bool>* _isRaised = nullptr;
    Handle<SceneObject> _building;
    float _height = 0;
    float _age = 0; // seconds since it opened
};

SceneObject& AddArenaUIMenu(SceneObject& canvas);
