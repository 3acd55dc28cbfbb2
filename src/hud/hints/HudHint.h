#pragma once
#include "engine/draw/Picture.h"
#include "engine/scene/Component.h"

#include <string>

class CanvasGroup;
class Clock;
class Image;
class Text;

// A line that tells for a moment how something is used, or what somebody says.
class HudHint final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* Words = nullptr; // set by the template, like what follows
    Image* Speaker = nullptr;
    CanvasGroup* Group = nullptr;

    void Show(const std::string& words, PicturePtr speaker = nullptr);
    bool Remind(const std::string& words);   // unless something else is shown
    void Withdraw(const std::string& words); // if they are still shown
    void Hide();

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    float _secondsLeft = 0;
};

HudHint& AddHudHint(SceneObject& canvas);
