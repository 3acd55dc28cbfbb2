/*
 * Measures the frame rate, logs it about once a second and shows the last ten entries as figures,
 * curves and a table for the clipboard. Update counts frames until a second has passed, then
 * EndSecond adds an entry to _fpsLogs and rewrites the figures. Draw and CopyToClipboard read the
 * same log, oldest entry first. AddFPSCounter builds the panel, which starts hidden.
 */
#include "look/developer/FPSCounter.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

#include <cstdio>
#include <ctime>
#include <numeric>

namespace
{
constexpr std::size_t MaxNumLogs = 10;
constexpr float MaxFps = 60; // full height of the curves
constexpr Vector2 PanelSize{600, 148};
constexpr float FiguresWidth = 200;
// Two thumbs and three spaces of 6 take 188 of these. Between figures and buttons, 600 - 200 - 200
// = 200 units are left for the curves.
constexpr float ButtonsWidth = 200;

struct Curve {
    float FPSCounter::FPSLog::* Value;
    unsigned Color;
    const char* Label;
};
// Figures and curves both walk this table, so a line of text always has the colour of its curve.
constexpr Curve Curves[] = {{&FPSCounter::FPSLog::FPS, 0x6fe06f, "FPS"},
                            {&FPSCounter::FPSLog::ExtrapolatedFPS, 0x5aa0ff, "FPS (Extrap)"},
                            {&FPSCounter::FPSLog::AverageFPS, 0xff7a70, "FPS (Avg)"}};

std::string DateText(std::chrono::system_clock::time_point time)
{
    const std::time_t seconds = std::chrono::system_clock::to_time_t(time);
    char text[32];
    // gmtime gives UTC. The text takes 19 characters, so 32 are enough.
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", std::gmtime(&seconds));
    return text;
}
} // namespace

void FPSCounter::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _screen = &services.Get<Screen>();
    _keyboard = &services.Get<Keyboard>();
}

void FPSCounter::Awake()
{
    ShowFigures();
}

void FPSCounter::ToggleVisible()
{
    Object().SetActive(!Object().IsSwitchedOn());
}

void FPSCounter::Update()
{
    const float frameTime = _clock->UnscaledFrameTime();
    _updateTimer += frameTime;
    if (_updateTimer < 1) {
        ++_frameCount;
        return;
    }
    // EndSecond divides the frame count by the timer, so both may be reset only after it.
    EndSecond(frameTime);
    // The rest is carried over: 1.02 s leaves 0.02 s for the next second. A single frame of 2.5 s
    // makes one entry, not two, and leaves 0.5 s.
    _updateTimer = std::fmod(_updateTimer, 1.0f);
    _frameCount = 0;
}

void FPSCounter::EndSecond(float frameTime)
{
    // The oldest entry goes first, so that the average below covers ten seconds at most, the new
    // one included.
    if (_fpsLogs.size() == MaxNumLogs)
        _fpsLogs.pop_front();
    // The rate of this one frame: 0.02 s gives 50.
    const float fps = 1 / frameTime;
    // The sum starts with the new rate, which is not in the log yet; hence the + 1 in the divisor.
    // After 60, 60 and 30, a new 50 gives 200 / 4 = 50.
    const float total = std::accumulate(_fpsLogs.begin(), _fpsLogs.end(), fps,
                                        [](float sum, const FPSLog& second) { return sum + second.FPS; });
    // The extrapolated rate spreads the counted frames over the time that really passed: 51 frames
    // in 1.02 s make 50.
    _fpsLogs.push_back({DateText(_clock->UtcNow()), frameTime, fps, static_cast<float>(_frameCount) / _updateTimer,
                        total / float(_fpsLogs.size() + 1)});
    ShowFigures();
}

void FPSCounter::ShowFigures()
{
    // Awake comes here before any second has ended, so a default entry stands in for the missing
    // one.
    const FPSLog now = _fpsLogs.empty() ? FPSLog() : _fpsLogs.back();
    char line[64];
    std::string figures;
    for (const Curve& curve : Curves) {
        // The cast cuts off the fraction, so 59.9 is shown as 59. Even with a number of eleven
        // characters, the longest line stays below the 64 of the buffer.
        std::snprintf(line, sizeof line, "<color=#%06x>%d %s</color>\n", curve.Color, int(now.*curve.Value),
                      curve.Label);
        figures += line;
    }
    std::snprintf(line, sizeof line, "%.2f ms\n%d Hz", now.FrameTime * 1000, _screen->RefreshRate);
    Figures->Set(figures + line);
}

void FPSCounter::Draw(DrawList& list, const Rectangle& area)
{
    list.FillRounded(area, 12, Look::Ink.WithAlpha(0.85f));
    const Rectangle room =
        Rectangle::Between(area.Lower() + Vector2{FiguresWidth, 12}, area.Upper() - Vector2{ButtonsWidth, 12});
    for (const Curve& curve : Curves) {
        const auto point = [&](std::size_t second) {
            // The first entry lies at the left edge and the tenth at the right, so the divisor is
            // 9. A rate of 30 is at half height, and from 60 up the curve stays at the top.
            return room.At({float(second) / (MaxNumLogs - 1), std::min(_fpsLogs[second].*curve.Value / MaxFps, 1.0f)});
        };
        // Starts at the second entry, since a line needs two points; an empty log or a single
        // entry draws nothing.
        for (std::size_t second = 1; second < _fpsLogs.size(); ++second)
            list.DrawLine(point(second - 1), point(second), 3, Color::Hex(curve.Color));
    }
}

void FPSCounter::CopyToClipboard()
{
    // With an empty log, the heading alone is copied. Dates hold no commas, so the rows need no
    // quotes.
    std::string table = R"csv("Log Date","Frame Time (s)","FPS","Extrapolated FPS","Average FPS")csv";
    for (const FPSLog& second : _fpsLogs)
        table += Format("\n{0},{1},{2},{3},{4}", second.LogDate, second.FrameTime, second.FPS, second.ExtrapolatedFPS,
                        second.AverageFPS);
    _keyboard->SetClipboard(table);
}

FPSCounter& AddFPSCounter(Scene& scene)
{
    SceneObject& panel = AddScreenCanvas(scene, "FPS", 1000).Object().AddChild("Panel", [](SceneObject& object) {
        object.Rect()->Place(Anchor::Upper, {0, -84}, PanelSize);
        Text& figures = AddParagraph(object, "Figures", "", FiguresWidth, Look::SmallSize, Look::Paper);
        figures.Style.Bold = false;
        figures.VerticalAlign = 0.5f;
        figures.Rect().Place(Anchor::Left, {14, 0}, {FiguresWidth, PanelSize.Y});
        // The counter gets its text in the setup function because ShowFigures, which Awake calls,
        // writes to it unchecked.
        auto& counter = object.AddWith<FPSCounter>([&](FPSCounter& made) { made.Figures = &figures; });
        AddButton(object, "Copy", Plate::Blue, "Copy", [&counter] { counter.CopyToClipboard(); })
            .Rect()
            .Place(Anchor::Right, {-6 - Look::Thumb - 6, 0}, {Look::Thumb, Look::Thumb});
        // This button is hidden along with the panel, so showing it again is up to whoever holds
        // the returned counter.
        AddButton(object, "ShowHide", Plate::Blue, "Hide", [&counter] { counter.ToggleVisible(); })
            .Rect()
            .Place(Anchor::Right, {-6, 0}, {Look::Thumb, Look::Thumb});
        object.SetActive(false);
    });
    return *panel.Get<FPSCounter>();
}
