/*
 * Queues device events and applies them together: Deliver clears what belonged to the last frame,
 * then takes the events in the order sent, updates mouse and touches and passes the changes on to
 * the pointers or the keyboard. Pointers knows fingers by numbers from 0 up and mouse buttons by
 * numbers from LeftMouse down. Movements and touch phases cover one call of Deliver, so the loop
 * has to call it once a frame.
 */
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/ui/Pointers.h"

static int PointerOf(PointerButton button)
{
    // Relies on the order of the enum: Right becomes LeftMouse - 1, Middle LeftMouse - 2.
    return PointerEvent::LeftMouse - static_cast<int>(button);
}

void Input::Deliver()
{
    _keyboard.StartFrame();
    _mouse.Movement = _mouse.Wheel = {};
    _mouse.WentDown = false;
    std::erase_if(_touches, [](const Touch& touch) {
        return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Cancelled;
    });
    // A finger that tells nothing in this frame counts as resting.
    for (Touch& touch : _touches) {
        touch.Phase = TouchPhase::Stationary;
        touch.Movement = {};
    }
    // After the swap, an event sent during delivery waits for the next frame instead of growing
    // the list that is being walked.
    _delivered.swap(_events);
    for (const DeviceEvent& event : _delivered)
        std::visit([this](const auto& told) { Take(told); }, event);
    _delivered.clear();
    if (_mouse.IsPresent)
        _pointers.Hover(_mouse.Position);
}

void Input::Take(const DeviceEvents::MouseMoved& moved)
{
    // The first position has nothing to be measured against, so it adds no movement.
    if (_mouse.IsPresent)
        _mouse.Movement += moved.Position - _mouse.Position;
    _mouse.IsPresent = true;
    _mouse.Position = moved.Position;
    for (const PointerButton button : {PointerButton::Left, PointerButton::Right, PointerButton::Middle})
        if (_mouse.IsHeld(button))
            _pointers.Move(PointerOf(button), moved.Position);
}

void Input::Take(const DeviceEvents::MouseButton& button)
{
    // Moves first, so that a drag reaches this place before the button changes.
    Take(DeviceEvents::MouseMoved{button.Position});
    _mouse.Held[static_cast<int>(button.Button)] = button.IsDown;
    // Stays true even if the button is let go again within the frame.
    _mouse.WentDown |= button.IsDown;
    if (button.IsDown)
        _pointers.Down(PointerOf(button.Button), button.Position);
    else
        _pointers.Up(PointerOf(button.Button), button.Position);
}

void Input::Take(const DeviceEvents::Wheel& wheel)
{
    _mouse.Wheel += wheel.Turn;
    _pointers.Wheel(_mouse.Position, wheel.Turn);
}

int Input::NumberOf(long long finger)
{
    for (const auto& [name, number] : _fingers)
        if (name == finger)
            return number;
    // With 0 and 2 taken, a new finger gets 1.
    int free = 0;
    while (std::ranges::find(_fingers, free, &std::pair<long long, int>::second) != _fingers.end())
        free++;
    _fingers.emplace_back(finger, free);
    return free;
}

void Input::Take(const DeviceEvents::Finger& finger)
{
    const int number = NumberOf(finger.Id);
    auto touch = std::ranges::find(_touches, number, &Touch::Pointer);
    const bool isUp = finger.Phase == TouchPhase::Ended || finger.Phase == TouchPhase::Cancelled;
    if (finger.Phase == TouchPhase::Began) {
        _pointers.Cancel(number); // if it never was told to have gone up
        // A finger that went up earlier in this frame has freed its number while its touch is
        // still listed, so the old entry has to make room.
        std::erase_if(_touches, [number](const Touch& known) { return known.Pointer == number; });
        _touches.push_back({number, finger.Position, {}, TouchPhase::Began});
        _pointers.Down(number, finger.Position);
    } else if (touch != _touches.end()) {
        touch->Movement += finger.Position - touch->Position;
        touch->Position = finger.Position;
        // A touch that began in this frame stays Began although it moves, so that nobody misses
        // its start; only its end overrides that.
        if (isUp || touch->Phase != TouchPhase::Began)
            touch->Phase = finger.Phase;
        if (finger.Phase == TouchPhase::Cancelled)
            _pointers.Cancel(number);
        else if (isUp)
            _pointers.Up(number, finger.Position);
        else
            _pointers.Move(number, finger.Position);
    }
    // Comes last, since from here on a new finger can get the number.
    if (isUp)
        std::erase_if(_fingers, [number](const auto& known) { return known.second == number; });
}

void Input::Take(const DeviceEvents::KeyChanged& key)
{
    if (key.IsDown)
        _keyboard.Press(key.Key, key.IsRepeated);
    else
        _keyboard.Release(key.Key);
}

void Input::Take(const DeviceEvents::Typed& typed)
{
    _keyboard.Type(typed.Text);
}

void Input::Take(const DeviceEvents::Composed& composed)
{
    _keyboard.Compose(composed.Text);
}

void Input::Take(const DeviceEvents::FocusLost&)
{
    for (const PointerButton button : {PointerButton::Left, PointerButton::Right, PointerButton::Middle})
        if (std::exchange(_mouse.Held[static_cast<int>(button)], false))
            _pointers.Cancel(PointerOf(button));
    for (Touch& touch : _touches) {
        touch.Phase = TouchPhase::Cancelled;
        _pointers.Cancel(touch.Pointer);
    }
    _fingers.clear();
    // Walks a copy, because Release removes keys from the held list.
    for (const Key key : std::vector(_keyboard.Held()))
        _keyboard.Release(key);
}
