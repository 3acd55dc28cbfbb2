#pragma once

// Something of the world that a screen is about: the camera turns to it while the screen is open.
class IHubFocusable
{
public:
    virtual ~IHubFocusable() = default;
    virtual void Focus() = 0;
    virtual void EndFocus() = 0;
};
