#pragma once
#include "engine/input/Key.h"
#include "engine/math/Color.h"
#include "engine/math/Vector2.h"
#include <string>
#include <string_view>

class Engine;
class SceneObject;

// Plays on an engine with stepped frames, as a person would: with mouse, fingers and keys, on what can be seen.
// An object is found by the end of its path: "Orders/Build" is the first object "Build" below an object "Orders",
// an active one if there is any.
class ScriptedPlayer
{
public:
    explicit ScriptedPlayer(Engine& engine) : _engine(engine) {}

    void Wait(double seconds = 1.0 / 60); // in frames of a sixtieth

    SceneObject* TryFind(std::string_view path) const;
    SceneObject& Find(std::string_view path) const;  // throws when there is none
    Vector2 PlaceOf(std::string_view path) const;    // its middle, in pixels
    std::string TextOf(std::string_view path) const; // of the first text there or below
    Color ColorOf(std::string_view path) const;      // of the image or text there

    void Press(std::string_view path) { Press(PlaceOf(path)); }
    void Press(Vector2 place);       // he waits until it is no double tap, and until what is there takes it
    void PressAtOnce(Vector2 place); // whatever it becomes
    void Drag(Vector2 from, Vector2 to, int frames = 8);
    void Drag(std::string_view path, Vector2 by) { Drag(PlaceOf(path), PlaceOf(path) + by); }
    void Scroll(std::string_view path, Vector2 turn);
    void Type(const std::string& text);
    void Press(Key key);

    // Several fingers at once, each in a frame of its own.
    void PutDown(int finger, Vector2 place);
    void Move(int finger, Vector2 place);
    void Lift(int finger);

    void SetScreenSize(int width, int height);
    void Save(const std::string& pngFile); // the last frame

private:
    Engine& _engine;
    Vector2 _fingers[10];
    Vector2 _pressed{-1000, -1000};
    double _lastPress = 0;
};
