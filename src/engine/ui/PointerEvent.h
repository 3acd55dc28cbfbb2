#pragma once
#include "engine/input/PointerState.h"
#include "engine/scene/SceneObject.h"

class Camera;
class Pointers;

// What a finger or a mouse button does. Each touch and each mouse button is a pointer of its own.
struct PointerEvent {
    static constexpr int LeftMouse = -1, RightMouse = -2, MiddleMouse = -3; // touches count from 0

    int Pointer = LeftMouse;
    PointerButton Button = PointerButton::Left; // also for touches
    Vector2 Position;                           // pixels from the lower left corner
    Vector2 PressPosition;
    Vector2 Movement; // since the last event of this pointer
    Vector2 Wheel;
    bool IsSecondTap = false; // a press that follows another one at its place at once
    bool IsCanceled = false;  // it ends because the game lost the pointer: nobody let go here, and nothing may follow

    std::vector<Handle<SceneObject>> Under; // now under the pointer: the hit object and all above it
    ::Camera* Camera = nullptr;             // of the world, if there is one
    Vector3 WorldPoint;                     // of the hit
    Vector3 WorldNormal;

    bool IsOver(const SceneObject& object) const; // or over something below it
    // Hands the event also to the nearest object that handles it, from this one upwards.
    void PassOn(SceneObject& from) const;

private:
    friend class Pointers;
    Pointers* _pointers = nullptr;
    void (Pointers::*_passOn)(SceneObject& from, const PointerEvent& event) = nullptr;
};
