#pragma once
#include "engine/input/Key.h"
#include "engine/input/PointerState.h"
#include <string>
#include <variant>

// What devices tell, and what tests tell in their place.
namespace DeviceEvents
{
struct MouseMoved {
    Vector2 Position;
};
struct MouseButton {
    Vector2 Position;
    PointerButton Button;
    bool IsDown;
};
struct Wheel {
    Vector2 Turn;
};
struct Finger {
    long long Id; // of the device
    Vector2 Position;
    TouchPhase Phase;
};
struct KeyChanged {
    ::Key Key;
    bool IsDown;
    bool IsRepeated = false;
};
struct Typed {
    std::string Text;
};
struct Composed {
    std::string Text; // not yet typed: it may still become other letters; empty when it is done
};
struct FocusLost {
}; // whatever is held now will be let go unseen
} // namespace DeviceEvents

using DeviceEvent =
    std::variant<DeviceEvents::MouseMoved, DeviceEvents::MouseButton, DeviceEvents::Wheel, DeviceEvents::Finger,
                 DeviceEvents::KeyChanged, DeviceEvents::Typed, DeviceEvents::Composed, DeviceEvents::FocusLost>;
