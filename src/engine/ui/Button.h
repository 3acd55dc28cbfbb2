#pragma once
#include "engine/draw/Picture.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Event.h"
#include "reactive/Task.h"

#include <functional>

class Image;

// Tells when it is pressed. A locked one is paler; one whose component is switched off looks normal and takes no press.
class Button final : public Component, public IPressHandler, public IPointerHandler
{
public:
    static constexpr bool NeedsRect = true;

    Event<> OnPress;
    Event<> OnRefused;     // pressed while locked
    bool IsQuick = false;  // made to be pressed again and again: it also takes the second press of a double tap
    Image* Face = nullptr; // with a picture for each state
    struct {
        PicturePtr Free, Held, Locked;
    } Pictures;
    SceneObject* Content = nullptr; // moves with the face

    bool IsInteractable() const { return _isInteractable && _running == 0; }
    bool IsHeld() const { return _isHeld; } // by a finger that may still press it
    void SetInteractable(bool isInteractable);
    void BusyUntil(const Task<>& ended);                // locked until then, however it ends; a failure is logged
    void RunOnPress(std::function<Task<>()> operation); // each press starts it, once at a time
    void Press();                                       // as the player would
    void Show();                                        // after its pictures were changed

    void OnEnable() override { Show(); }
    void OnDisable() override { SetHeld(false); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& /*event*/) override { SetHeld(false); }
    void OnPointerPress(const PointerEvent& event) override;
    bool TakesQuickPresses() const override { return IsQuick; }

private:
    void SetHeld(bool isHeld);

    bool _isInteractable = true;
    bool _isHeld = false;
    int _running = 0; // tasks that it waits for
    float _moved = 0; // how far the content went down
};
