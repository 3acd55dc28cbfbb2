#pragma once
#include "engine/scene/Component.h"
#include "stage/input/WorldGestures.h"

class ArenaCameraViewController;
class Camera;
class CameraComposer;
class CameraOrientationLayer;
class Clock;
class IFieldCover;
class Screen;

// Fingers and mouse move the camera: the ground that was grabbed stays under them, also while they zoom. When they let
// go, the view springs back from emptiness.
class ArenaCameraMovementHandler final : public Component, public IWorldGestureInputHandler
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

    void OnTapGesture(const WorldGestureTap& tap) override; // two quick ones lead home
    void OnStartTranslateGesture(const WorldGestureTranslate& gesture) override;
    void OnUpdateTranslateGesture(const WorldGestureTranslate& gesture) override;
    void OnUpdateZoomGesture(const WorldGestureScale& gesture) override;

private:
    bool TakeOver(); // false while the game shows something else
    void ZoomAround(Vector2 screen, float factor);
    void Glide(); // on with a turn of the wheel

    const Clock* _clock = nullptr;
    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    const IFieldCover* _cards = nullptr; // none in some places
    IWorldGestureInput* _input = nullptr;
    ArenaCameraViewController* _view = nullptr;
    CameraComposer* _composer = nullptr;
    CameraOrientationLayer* _interactableCameraLayer = nullptr;
    bool _hasMissedCard = false; // where the drag began
    bool _hasMoved = false;      // since the view was last seen to
    Vector2 _zoomAround;
    float _zoomLeft = 1; // the factor that a turn of the wheel has yet to bring
};
