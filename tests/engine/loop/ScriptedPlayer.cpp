/*
 * Plays a user's part on an engine: calls become device events, which are sent to the input, and
 * the engine is stepped so that they take effect. Objects are found by path in the scenes, and
 * PlaceOf turns them into the pixels that mouse and finger events need. Time passes in Wait alone,
 * which the other methods use. The last press is remembered, since the next Press depends on when
 * and where it was.
 */
#include "engine/loop/ScriptedPlayer.h"
#include "engine/loop/Engine.h"
#include "engine/ui/Calm.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"

void ScriptedPlayer::Wait(double seconds)
{
    constexpr double frame = 1.0 / 60;
    // Takes at least one frame and otherwise rounds to the nearest: 0.1 s gives six, as the rest
    // after five, 0.0167, is above half a frame, and 0.02 s gives one. Comparing with half a frame
    // also keeps rounding errors from adding a step.
    do
        _engine.Step(frame);
    while ((seconds -= frame) > frame / 2);
}

static SceneObject* FindBelow(std::span<const std::unique_ptr<SceneObject>> objects, std::string_view path,
                              bool onlyActive)
{
    const std::string_view first = path.substr(0, path.find('/'));
    for (const auto& object : objects) {
        if (onlyActive && !object->IsActive())
            continue;
        // Where the name fits, the rest of the path is looked for below this object; if that
        // fails, the search goes on deeper and then among the siblings. Without a slash the first
        // part is the whole path.
        if (object->Name == first)
            if (SceneObject* found = first == path ? object.get() : object->Find(path.substr(first.size() + 1)))
                return found;
        if (SceneObject* found = FindBelow(object->Children(), path, onlyActive))
            return found;
    }
    return nullptr;
}

SceneObject* ScriptedPlayer::TryFind(std::string_view path) const
{
    // The scenes are gone through twice, so an active object in a later scene comes before an
    // inactive one in an earlier scene.
    for (const bool onlyActive : {true, false})
        for (const auto& scene : _engine.Scenes.All())
            if (SceneObject* found = FindBelow(scene->Roots(), path, onlyActive))
                return found;
    return nullptr;
}

SceneObject& ScriptedPlayer::Find(std::string_view path) const
{
    if (SceneObject* found = TryFind(path))
        return *found;
    throw std::runtime_error("There is no object '" + std::string(path) + "'");
}

Vector2 ScriptedPlayer::PlaceOf(std::string_view path) const
{
    const SceneObject& object = Find(path);
    const Vector3 middle = object.Rect() ? Vector3(object.Rect()->Area().Center()) : Vector3();
    const Vector3 place = object.ToWorld().Point(middle);
    // On a screen canvas, world places are pixels already; elsewhere the active camera has to
    // translate them.
    if (object.GetAbove<ScreenCanvas>())
        return place.Flat();
    const Camera* camera = WorldPainter::ActiveCamera(_engine.Scenes.GetHooks());
    const auto seen = camera ? camera->WorldToScreen(place) : std::nullopt;
    if (!seen)
        throw std::runtime_error("Nobody sees '" + std::string(path) + "'");
    return *seen;
}

std::string ScriptedPlayer::TextOf(std::string_view path) const
{
    // A missing object throws, but an object without a text gives an empty string.
    const Text* text = Find(path).GetBelow<Text>(true);
    return text ? text->Get() : "";
}

Color ScriptedPlayer::ColorOf(std::string_view path) const
{
    const SceneObject& object = Find(path);
    if (const auto* image = object.Get<Image>())
        return image->Tint * image->Shade;
    if (const auto* text = object.Get<Text>())
        return text->Style.Color * text->Shade;
    throw std::runtime_error("'" + std::string(path) + "' has no colour");
}

void ScriptedPlayer::Press(Vector2 place)
{
    const float reach = Pointers::ReachOfDoubleTap * _engine.Screen.PixelsPerPoint;
    // What is left of the time in which a second press nearby would count as a double tap; the
    // extra frame below gets past its end. _pressed starts far outside the screen, so the first
    // press need not wait.
    const double left = _lastPress + Pointers::SecondsOfHabit - _engine.Clock.RealTime();
    if (left > 0 && Distance(place, _pressed) <= reach)
        Wait(left + 1.0 / 60);
    // Looked up again after each frame, as something else may lie there by then.
    for (auto hit = _engine.Canvases.Find(place); hit && Calm::IsAwaited(*hit->Object);
         hit = _engine.Canvases.Find(place))
        Wait();
    PressAtOnce(place);
}

void ScriptedPlayer::PressAtOnce(Vector2 place)
{
    _engine.Input.Send(DeviceEvents::MouseButton{place, PointerButton::Left, true});
    // Gives the engine a frame with the button down before it goes up.
    Wait();
    _engine.Input.Send(DeviceEvents::MouseButton{place, PointerButton::Left, false});
    Wait();
    _pressed = place;
    _lastPress = _engine.Clock.RealTime();
}

void ScriptedPlayer::Drag(Vector2 from, Vector2 to, int frames)
{
    _engine.Input.Send(DeviceEvents::MouseButton{from, PointerButton::Left, true});
    // The last move lands on the target: from 0 to 100 in 4 frames gives 25, 50, 75 and 100.
    for (int i = 1; i <= frames; i++) {
        Wait();
        _engine.Input.Send(
            DeviceEvents::MouseMoved{Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames))});
    }
    Wait();
    _engine.Input.Send(DeviceEvents::MouseButton{to, PointerButton::Left, false});
    Wait();
}

void ScriptedPlayer::Scroll(std::string_view path, Vector2 turn)
{
    // The mouse goes first, so that it is over the object when the wheel turns.
    _engine.Input.Send(DeviceEvents::MouseMoved{PlaceOf(path)});
    _engine.Input.Send(DeviceEvents::Wheel{turn});
    Wait();
}

void ScriptedPlayer::Type(const std::string& text)
{
    _engine.Input.Send(DeviceEvents::Typed{text});
    Wait();
}

void ScriptedPlayer::Press(Key key)
{
    _engine.Input.Send(DeviceEvents::KeyChanged{key, true});
    Wait();
    _engine.Input.Send(DeviceEvents::KeyChanged{key, false});
    Wait();
}

void ScriptedPlayer::PutDown(int finger, Vector2 place)
{
    // Remembered for Lift, which is given no place. The finger is an index into ten entries, so it
    // must be 0 to 9.
    _fingers[finger] = place;
    _engine.Input.Send(DeviceEvents::Finger{finger, place, TouchPhase::Began});
    Wait();
}

void ScriptedPlayer::Move(int finger, Vector2 place)
{
    _fingers[finger] = place;
    _engine.Input.Send(DeviceEvents::Finger{finger, place, TouchPhase::Moved});
    Wait();
}

void ScriptedPlayer::Lift(int finger)
{
    _engine.Input.Send(DeviceEvents::Finger{finger, _fingers[finger], TouchPhase::Ended});
    Wait();
}

void ScriptedPlayer::SetScreenSize(int width, int height)
{
    _engine.Window.SetSize(width, height);
    Wait();
}

void ScriptedPlayer::Save(const std::string& pngFile)
{
    _engine.Graphics.Save(pngFile);
}
