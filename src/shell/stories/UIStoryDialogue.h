#pragma once
#include "data/stories/StoryScript.h"
#include "engine/ui/PointerHandlers.h"
#include "look/windows/UIStackableModal.h"
#include "reactive/Task.h"
#include "shell/stories/Speaker.h"
#include "shell/stories/TypedWords.h"

class Assets;
class Button;
class Clock;
class Image;
class Keyboard;
class Scene;
class SoundEffectsManager;
class Text;

// Two Gorvalds talk, over whatever is on the screen, which takes no presses meanwhile. A tap anywhere goes on.
class UIStoryDialogue final : public UIStackableModal, public IPressHandler
{
public:
    struct Place { // where somebody can stand: 0 is the left, 1 the right
        Image* Figure = nullptr;
        SceneObject* NamePlate = nullptr;
        Text* Name = nullptr;
        std::string Who; // empty when nobody is there
        Speaker Face;
        float Presence = 0;  // 0 is off the screen, 1 in its place
        float Attention = 0; // 1 is the one who speaks
    };
    Place Places[2]; // set by the template, like what follows
    Text* Words = nullptr;
    Button* Next = nullptr;

    static const std::vector<Data::StoryStep>& Arrange(const std::vector<Data::StoryStep>& steps) { return steps; }
    void Begin(const std::string& story);
    void End();
    Task<> Perform(const Data::StoryStep& step, CancelToken token); // ends when the player has read it

    void Inject(Container& services) override;
    void Update() override;
    void OnPointerPress(const PointerEvent&) override { GoOn(); }
    bool TakesQuickPresses() const override { return true; }
    void DismissFromEscape() override { GoOn(); }

private:
    void GoOn(); // completes the words, or ends the line
    void Move(Place& place, bool isLeft, float seconds) const;

    Container* _services = nullptr;
    Keyboard* _keyboard = nullptr;
    Assets* _assets = nullptr;
    SoundEffectsManager* _sounds = nullptr;
    const Clock* _clock = nullptr;
    TypedWords _typed;
    TaskSource<> _read;
    std::string _story;
    int _speaking = 0;
};

UIStoryDialogue& AddUIStoryDialogue(Scene& game); // hidden
