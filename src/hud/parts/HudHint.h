#pragma once
#include "engine/scene/Component.h"

#include <string>

class CanvasGroup;
class Clock;
class Text;

// A line that tells for a moment how something is used.
class HudHint final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* Words = nullptr; // set by the template, like the next one
    CanvasGroup* Group = nullptr;

    void Show(const std::string& words);
    void Remind(const std::string& words); // the same, but leaves alone what was shown before
    void Hide();

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    float _secondsLeft = 0;
};

HudHint& AddHudHint(SceneObject& canvas);
