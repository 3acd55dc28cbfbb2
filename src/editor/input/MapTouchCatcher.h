#pragma once
#include "data/maps/TileCoord.h"
#include "engine/math/Vector3.h"
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/UIRect.h"
#include "reactive/Event.h"

#include <optional>

class Input;

namespace QvEd
{
class MapRaycaster;

// Where the pointer is on the map, and what it does there in this frame.
struct MapCursorInfo {
    std::optional<Vector2> ScreenPos; // none: it is not over the map's view
    std::optional<Vector3> WorldPos;  // on the ground
    std::optional<QvSim::TileCoord> Coord;
    Vector2 DragStartScreenPos; // where a button went down last, be it the left one or another
    Vector3 DragStartWorldPos;
    std::optional<QvSim::TileCoord> DragStartCoord;
    bool OnPressed = false;  // only in the frame of the press
    bool Pressing = false;   // until the frame in which it is let go
    bool OffPressed = false; // only in that frame
};

// Lies below the bars and takes what happens on the map for the tools, which look at it every frame.
class MapTouchCatcher final : public Component, public IPointerHandler, public IDragHandler, public IHoverHandler
{
public:
    static constexpr bool NeedsRect = true;

    Event<const MapCursorInfo&> OnCursorUpdated; // by what the pointer does, and not when the map moves below it

    const MapCursorInfo& CurrentInfo() const { return _info; }
    void EndPress() { _info.Pressing = false; } // another gesture has begun

    void Inject(Container& services) override;
    void Update() override;
    void LateUpdate() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    bool Heeds(const PointerEvent& event) const; // not a second finger while the first one works
    void Follow(Vector2 position);

    const Input* _input = nullptr;
    const MapRaycaster* _raycaster = nullptr;
    MapCursorInfo _info;
    int _pressing = 0;     // the pointer that does
    bool _hasLeft = false; // in this frame; a short tap is over before the tools see it
};
} // namespace QvEd
