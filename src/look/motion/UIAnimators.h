#pragma once
#include "engine/math/Vector3.h"
#include "engine/ui/UIRect.h"

class CanvasGroup;
class Clock;

// Small movements: add one to the object that shall have it.

// Up and down, or whichever way it is told.
class SimpleUITransformBouncer final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    float Amplitude = 30;
    float Speed = 1; // ways in a second
    Vector2 Direction{0, -1};

    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    Vector3 _start;
    float _way = 0;
    bool _isReturning = false;
};

// Round and round.
class SimpleUITransformRotator final : public Component
{
public:
    float Speed = 10;                 // degrees a second; rays turn once in 20 s: 18
    SceneObject* Transform = nullptr; // set by the template; none: its own object

    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    Vector3 _euler;
};

// Behind what deserves it; they turn.
UIRect& AddRays(SceneObject& parent, float size);

// Grows from nothing each time it is shown.
class UIAnimatorScaleIn final : public Component
{
public:
    float AnimSeconds = 0.25f;

    void Inject(Container& services) override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override { _progress = 0; }

private:
    const Clock* _clock = nullptr;
    float _progress = 0;
};

// Comes down onto its place when the loading screen is gone, with a thud.
class Stamp final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    float _seconds = 0;
};

// How windows and screens come in, each time they are shown: a little smaller or from aside, and from clear to opaque.
class Entrance final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    float Seconds = 0.18f;
    float Scale = 0.92f;
    Vector2 From; // units from its place

    void Inject(Container& services) override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override { Show(1); }

private:
    void Show(float progress);

    const Clock* _clock = nullptr;
    CanvasGroup* _group = nullptr;
    float _seconds = 0;
    Vector2 _moved; // by how far it is from its place now
};
void AddScreenEntrance(SceneObject& screen, bool fromRight = true); // as one goes on to it, or back

// Breathes, as only the next thing to do does.
class Breathing final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;
    void OnDisable() override;

private:
    const Clock* _clock = nullptr;
};
