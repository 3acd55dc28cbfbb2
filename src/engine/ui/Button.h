#pragma once
#include "engine/draw/Picture.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Event.h"

class Image;
class Plate;

// Tells when it is pressed. A locked one is paler; one whose component is switched off looks normal and takes no press.
// Its face is a plate, or an image with a picture for each state.
class Button final : public Component, public IPressHandler, public IPointerHandler
{
public:
    static constexpr bool NeedsRect = true;

    Event<> OnPress;
    Plate* Face = nullptr; // sinks while it is held
    Image* DrawnFace = nullptr;
    struct {
        PicturePtr Free, Held, Locked;
    } Pictures;                     // of the drawn face
    SceneObject* Content = nullptr; // moves with the face

    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);
    void Press(); // as the player would

    void OnEnable() override { Show(); }
    void OnDisable() override { SetHeld(false); }
    void OnPointerDown(const PointerEvent& /*event*/) override { SetHeld(true); }
    void OnPointerUp(const PointerEvent& /*event*/) override { SetHeld(false); }
    void OnPointerPress(const PointerEvent& event) override;

private:
    void Show();
    void SetHeld(bool isHeld);

    bool _isInteractable = true;
    bool _isHeld = false;
    float _moved = 0; // how far the content went down
};
