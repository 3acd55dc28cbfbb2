#pragma once

class SceneObject;
namespace QvSim
{
class BaseEntity;
}

// The menus that open over buildings and sites when the player taps them. They know what may be done there.
class IArenaMenus
{
public:
    virtual ~IArenaMenus() = default;
    virtual void OpenMenu(SceneObject& view, const QvSim::BaseEntity& tapped) = 0; // beside the view
};
