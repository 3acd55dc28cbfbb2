/*
 * Shows one message at a time in a panel at the upper right. Show sets the words, the height, the
 * colour and the moment they end, Update hides the panel once the unscaled clock has passed that
 * moment, and MakeRoom shifts it aside for a window.
 */
#include "editor/windows/MapEditorNotice.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

#include <algorithm>
#include <limits>

namespace QvEd
{
namespace
{
constexpr Vector2 LeastSize{520, 110};
constexpr Vector2 UpperCorner{-12, -8};
constexpr float BelowBars = -124;
constexpr float MarginAbove = 14, MarginBelow = 10;
} // namespace

MapEditorNotice& MapEditorNotice::AddTo(SceneObject& screen)
{
    SceneObject& object = screen.AddChild("Notice", [](SceneObject& notice) {
        notice.Rect()->Place(Anchor::UpperRight, UpperCorner, LeastSize);
        AddSheet(notice, "Sheet", "Pictures/panels/panel");
        Text& words = AddParagraph(notice, "Text", "", LeastSize.X - 48, Look::SmallSize);
        words.Rect().Fill(24, 24, MarginAbove, MarginBelow);
        words.VerticalAlign = 0.5f;
        notice.Add<MapEditorNotice>()._words = &words;
        notice.SetActive(false);
    });
    return *object.Get<MapEditorNotice>();
}

void MapEditorNotice::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void MapEditorNotice::Show(const std::string& words, Kind kind)
{
    // 100 characters give 7 seconds; up to 57 the least of 4 holds.
    const double secondsOfNews = std::max(4.0, 0.07 * static_cast<double>(words.size())); // to read them
    _words->Set(words);
    // Measured after the words are set, since their height decides: 90 gives 130, while 60 stays
    // at 110.
    Object().Rect()->SetHeight(std::max(LeastSize.Y, _words->Size().Y + MarginAbove + MarginBelow + 16));
    _words->Style.Color = kind == Kind::Trouble ? Look::Worse : Look::Ink;
    // No time is greater than infinity, so Update leaves trouble standing.
    _until = kind == Kind::Trouble ? std::numeric_limits<double>::infinity() : _clock->UnscaledTime() + secondsOfNews;
    Object().SetActive(true);
}

void MapEditorNotice::MakeRoom(float width)
{
    // A width of 540 gives X = -552, and Y drops to -124.
    Object().Rect()->SetAnchoredPosition(width > 0 ? Vector2{UpperCorner.X - width, BelowBars} : UpperCorner);
}

void MapEditorNotice::Update()
{
    if (_clock->UnscaledTime() > _until)
        Hide();
}
} // namespace QvEd
