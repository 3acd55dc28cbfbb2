#pragma once
#include "engine/scene/Component.h"

#include <vector>

class Keyboard;
class ModalUI;

// A panel that lies on others of its kind. When Escape is let go, it hides the one on top, unless a window was opened
// over it.
class UIStackableModal : public Component
{
public:
    static constexpr bool NeedsRect = true;

    virtual void Show(); // derived ones also show and hide their content
    virtual void Hide();
    virtual void DismissFromEscape(); // if it is on top
    static bool IsAnyOpen() { return !_stack.empty(); }
    bool IsTopModal() const { return !_stack.empty() && _stack.back().Who == this; }
    static unsigned TopNumber() { return _stack.empty() ? 0 : _stack.back().Number; } // as ModalUI counts

    void Inject(Container& services) override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    struct Open {
        UIStackableModal* Who;
        unsigned Number;
    };
    static inline std::vector<Open> _stack; // of all scenes, the top last

    Keyboard* _keyboard = nullptr;
    const ModalUI* _modalUI = nullptr; // of its scene, if there is one
    bool _isMeant = false;             // by the Escape of this frame
};
