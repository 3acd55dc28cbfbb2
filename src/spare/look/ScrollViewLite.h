#pragma once
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/UIRect.h"
#include "reactive/Event.h"

// Moves a wide strip sideways, as the row of an island's stages: it runs on after a push, and may be pulled a little
// beyond both ends, where a notch could cover it.
class ScrollViewLite final : public Component, public IPointerHandler, public IDragHandler, public IWheelHandler
{
public:
    static constexpr bool NeedsRect = true;

    UIRect* Viewport = nullptr; // set by the template, like what follows
    UIRect* Content = nullptr;  // its anchored position is 0 at the start of the strip
    float ScrollSensitivity = 60;
    float NotchOffset = 97; // how far beyond the ends
    Event<> OnValueChanged;

    void ForceScrollXOffset(float forceOffset); // towards the end of the strip

    void LateUpdate() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override { Release(event); }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { Follow(event.Position); }
    void OnEndDrag(const PointerEvent& event) override { Release(event); }
    void OnWheel(const PointerEvent& event) override;

private:
    void Hold(Vector2 pixels);
    void Follow(Vector2 pixels);
    void Release(const PointerEvent& event);
    void Record(float offset);
    void OffsetContent(float offset);

    std::vector<float> _offsets; // the latest of this gesture
    float _lastX = 0;            // in pixels
    float _velocity = 0;         // units a frame
    bool _isHeld = false;
    Vector2 _seenSizes; // of viewport and content
};

// The strip is a row that grows with its children.
ScrollViewLite& AddStrip(SceneObject& parent, std::string name, float spacing);
