#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <array>
#include <optional>

class Camera;
class Clock;
class Input;
class Screen;

namespace QvEd
{
class MapEditorSession;
class MapEditorUndoManager;
class MapTouchCatcher;
struct MapEditorTools;

// Moves the camera over the map: with the middle mouse button and the wheel, with two fingers, or with one while no
// tool is chosen. The ground stays under the hand.
class MapEditorInputHandler final : public Component
{
public:
    // How far the camera stands, nearest first, if it sees 60 degrees; one that sees less stands further off.
    static constexpr std::array<float, 11> ZoomHeights{5, 6, 8, 10, 12, 15, 20, 25, 32, 40, 50};
    static constexpr int NearestFirstZoom = 5; // of a map that has just been opened

    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

    void ResetCamera(); // to the middle of the map, and so far that all of it can be seen
    void LookAt(const Vector3& place, int zoomIndex);
    void KeepLeftOf(float screenX, const Vector3& place); // which is to be seen beside something

private:
    void FollowFingers();
    void TakeBackPress();
    void Pinch();
    void DragTo(Vector2 position);
    void Zoom(int steps);
    void PlaceCamera();

    Camera* _camera = nullptr;
    const Input* _input = nullptr;
    MapEditorSession* _session = nullptr;
    const MapEditorTools* _tools = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    MapTouchCatcher* _touch = nullptr;
    const Clock* _clock = nullptr;
    const Screen* _screen = nullptr;
    double _pressed = 0;                        // when the first finger came
    unsigned _stepBeforePress = 0;              // the newest one then
    std::optional<Vector2> _lastScreenPosition; // of the drag that goes on
    std::optional<float> _pinchWidth;           // between two fingers, at the last step of the zoom
    int _zoomIndex = 0;
    Vector3 _lookAt;
};
} // namespace QvEd
