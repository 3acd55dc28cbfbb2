#pragma once
#include "data/stories/StoryScript.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class CanvasGroup;
class Clock;
class FrameWaits;
class Image;
class Scene;
class Text;
class UIRect;

// What somebody calls across the battle: read in a moment, gone by itself, and never in the way of a finger.
class UICombatPopup final : public Component
{
public:
    CanvasGroup* Group = nullptr; // set by the template, like what follows
    UIRect* Plate = nullptr;
    Image* Portrait = nullptr;
    Text* Name = nullptr;
    Text* Words = nullptr;

    // What somebody says in a row is read at once, a line each.
    static std::vector<Data::StoryStep> Arrange(const std::vector<Data::StoryStep>& steps);
    void Begin(const std::string&) {} // the first line shows it
    void End() { _isShown = false; }
    Task<> Perform(const Data::StoryStep& step, CancelToken token);

    void Inject(Container& services) override;
    void Update() override;

private:
    Container* _services = nullptr;
    FrameWaits* _frames = nullptr;
    const Clock* _clock = nullptr;
    bool _isShown = false;
};

UICombatPopup& AddUICombatPopup(Scene& game); // hidden
