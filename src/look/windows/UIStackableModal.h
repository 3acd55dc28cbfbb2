#pragma once
#include "engine/scene/Component.h"

#include <vector>

class Keyboard;

// A panel that lies on others of its kind. Escape hides the one on top.
class UIStackableModal : public Component
{
public:
    static constexpr bool NeedsRect = true;

    virtual void Show(); // derived ones also show and hide their content
    virtual void Hide();
    virtual void DismissFromEscape(); // if it is on top
    static bool IsAnyOpen() { return !_stack.empty(); }
    bool IsTopModal() const { return !_stack.empty() && _stack.back() == this; }

    void Inject(Container& services) override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    static inline std::vector<UIStackableModal*> _stack; // of all scenes, the top last

    Keyboard* _keyboard = nullptr;
    bool _isMeant = false; // by the Escape of this frame
};
