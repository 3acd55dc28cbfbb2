#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/ReactiveProperty.h"
#include "shell/loading/Destination.h"

class CanvasGroup;
class Clock;
class Image;
class Scene;
class SimpleScalingImageProgressBar;
class Text;

// The picture of where the player goes, with a bar that only grows. When all is there, it fades into the scene below,
// which does not wait for it; a tap then takes it away at once.
class UILoadingOverlay final : public Component, public IPointerHandler
{
public:
    CanvasGroup* Group = nullptr; // set by the template, like what follows
    Image* Picture = nullptr;
    Image* Wordmark = nullptr; // on the way home
    Image* Ribbon = nullptr;   // with the name of any other place
    Text* Name = nullptr;
    SceneObject* BarPlace = nullptr;
    SimpleScalingImageProgressBar* Bar = nullptr;
    Image* Runner = nullptr; // on the tip of the bar
    SceneObject* Problem = nullptr;
    Text* ProblemWords = nullptr;

    void Show(const Destination& destination, float share);
    void Hide();
    void ShowProblem(const std::string& words, const std::string& why);

    void Inject(Container& services) override;
    void Update() override;
    void OnPointerDown(const PointerEvent&) override;

private:
    PicturePtr FindHomePicture() const;
    void FillScreen() const;
    void MoveBar(float seconds);
    void Leave(float seconds);

    const Clock* _clock = nullptr;
    const ReadOnlyReactiveProperty<float>* _progress = nullptr;
    PicturePtr _home;
    float _from = 0, _to = 1; // what the present phase fills of the bar
    float _shown = 0;
    bool _isLeaving = false;
    float _secondsOfLeaving = 0;
};

UILoadingOverlay& AddUILoadingOverlay(Scene& app); // hidden
