#pragma once
#include "engine/ui/PointerEvent.h"

class Canvases;
class Clock;
class Keyboard;
class Scenes;
class Screen;

// Turns what fingers and mouse buttons do into events for the objects under them.
class Pointers
{
public:
    Pointers(const Screen& screen, const Clock& clock, Scenes& scenes, Canvases& canvases, Keyboard& keyboard);

    // Points of the screen.
    float DragThreshold = 10;
    float FingerReach = 18; // what it may miss by
    static constexpr double SecondsOfDoubleTap = 0.35;
    static constexpr double SecondsOfHabit = 0.5; // who has tapped through something goes on for that long
    static constexpr float ReachOfDoubleTap = 30;

    void Down(int pointer, Vector2 position);
    void Move(int pointer, Vector2 position);
    void Up(int pointer, Vector2 position);
    void Cancel(int pointer);     // it is gone, and was not let go
    void Hover(Vector2 position); // the mouse, also when it rests: objects move below it
    void Wheel(Vector2 position, Vector2 turn);

    bool IsTapping() const; // somebody touches the screen, or has just done so

private:
    using Objects = std::vector<Handle<SceneObject>>;
    struct Pointer {
        int Id;
        Vector2 PressPosition;
        Vector2 Position;
        Objects TookDown;
        Objects Over; // those that were told that it entered
        Handle<SceneObject> PressHandler;
        Handle<SceneObject> DragHandler;
        bool IsDragging = false;
    };

    struct Hit {
        enum class On { Nothing, Ground, Thing, Canvas };
        SceneObject* Object = nullptr;
        Vector3 Point;
        Vector3 Normal;
        On Where = On::Nothing;
    };
    Hit FindAt(Vector2 position, const Camera* camera) const;
    Hit FindAround(Vector2 position, const Camera* camera) const;

    Pointer* Find(int id);
    void End(int id, Vector2 position, bool isCanceled);
    bool Press(const Pointer& pointer, PointerEvent& event);              // whether anybody took it
    bool IsWithin(double seconds, double ofLast, Vector2 position) const; // a tap there, after the last one
    void NoteTouch();                                                     // for what awaits calm
    PointerEvent MakeEvent(const Pointer& pointer, Vector2 position);
    void Describe(const Pointer& pointer, Vector2 position, PointerEvent& event);
    void UpdateHover(Pointer& pointer, const PointerEvent& event);
    void PassDown(SceneObject& from, const PointerEvent& event);
    template <auto What> // a function of a handler
    void PassOnTo(SceneObject& from, const PointerEvent& event);
    template <class Handler> // whether anybody took it
    bool Send(const Handle<SceneObject>& to, const PointerEvent& event, void (Handler::*what)(const PointerEvent&));

    const Screen& _screen;
    const Clock& _clock;
    Scenes& _scenes;
    Canvases& _canvases;
    Keyboard& _keyboard;
    std::vector<std::unique_ptr<Pointer>> _pointers; // those that are down
    PointerEvent _hovering;                          // kept for the next frame
    struct {
        Vector2 Place;
        double LastPress = -SecondsOfDoubleTap; // that somebody took
        double LastTap = LastPress;             // also one that reached nobody
        Handle<SceneObject> Taker;
        double Rest = SecondsOfDoubleTap; // before something new can be pressed there
    } _run;                               // of quick taps at one place
    double _lastTouch = -SecondsOfHabit;
    Pointer _mouse{PointerEvent::LeftMouse, {}, {}, {}, {}, {}, {}, false};
};
