#pragma once
#include "engine/math/Vector3.h"

// What fingers and mouse do on the ground itself, beside the buttons. Screen places are pixels from the lower left
// corner, world places are points of the ground.

struct WorldGestureTap {
    Vector2 PosScreen;
    Vector3 PosWorld;
    bool IsSecond = false; // of two quick ones at one place
};

// All fingers together drag the ground. The world delta counts from the point that was grabbed, so that a camera which
// moves against it by that much keeps the point under the fingers; the screen delta counts from the last event.
struct WorldGestureTranslate {
    Vector2 CentroidPosScreen;
    Vector3 CentroidPosWorld;
    Vector2 DeltaCentroidPosScreen;
    Vector3 DeltaCentroidPosWorld;
    Vector2 PressPosScreen = {}; // where the first finger went down
};

// Two fingers come together or part, or the wheel turns.
struct WorldGestureScale {
    Vector2 CentroidPosScreen;
    Vector3 CentroidPosWorld;
    float ScaleFactor = 1; // of the camera's distance, since the last event: below 1 it comes nearer
};

class IWorldGestureInputHandler
{
public:
    virtual ~IWorldGestureInputHandler() = default;
    virtual void OnTapGesture(const WorldGestureTap&) {}
    virtual void OnStartTranslateGesture(const WorldGestureTranslate&) {}
    virtual void OnUpdateTranslateGesture(const WorldGestureTranslate&) {}
    virtual void OnEndTranslateGesture(const WorldGestureTranslate&) {}
    virtual void OnStartZoomGesture(const WorldGestureScale&) {}
    virtual void OnUpdateZoomGesture(const WorldGestureScale&) {}
    virtual void OnEndZoomGesture(const WorldGestureScale&) {}
};

class IWorldGestureInput
{
public:
    virtual ~IWorldGestureInput() = default;
    virtual void AddHandler(IWorldGestureInputHandler& handler) = 0; // a component; heard in the order of adding
    virtual void RemoveHandler(IWorldGestureInputHandler& handler) = 0;
    virtual bool IsTouched() const = 0; // the ground, by any pointer
};
