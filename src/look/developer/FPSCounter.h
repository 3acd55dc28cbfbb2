#pragma once
#include "engine/ui/Graphic.h"

#include <deque>

class Clock;
class Keyboard;
class Scene;
class Screen;
class Text;

// For developers: how fast frames come, anew each second, with curves of the last ten seconds. Bound in a scene, it is
// shown and hidden by a button there.
class FPSCounter final : public Graphic
{
public:
    struct FPSLog {
        std::string LogDate;
        float FrameTime = 0; // in seconds
        float FPS = 0;
        float ExtrapolatedFPS = 0; // from all frames of the second
        float AverageFPS = 0;      // of the log
    };

    Text* Figures = nullptr; // set by the template

    void ToggleVisible();
    void CopyToClipboard(); // the log as a table, the oldest second first

    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;
    void Draw(DrawList& list, const Rectangle& area) override;

private:
    void EndSecond(float frameTime);
    void ShowFigures();

    Clock* _clock = nullptr;
    Screen* _screen = nullptr;
    Keyboard* _keyboard = nullptr;
    std::deque<FPSLog> _fpsLogs;
    int _frameCount = 0;
    float _updateTimer = 0;
};

FPSCounter& AddFPSCounter(Scene& scene); // hidden, above everything else
