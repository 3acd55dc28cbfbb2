#include "editor/windows/MapEditorNotice.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

#include <limits>

namespace QvEd
{
MapEditorNotice& MapEditorNotice::AddTo(SceneObject& screen)
{
    SceneObject& object = screen.AddChild("Notice", [](SceneObject& notice) {
        constexpr Vector2 size{520, 110};
        notice.Rect()->Place(Anchor::UpperRight, {-12, -8}, size);
        AddSheet(notice, "Sheet", "Pictures/panels/panel");
        Text& words = AddParagraph(notice, "Text", "", size.X - 48, Look::SmallSize);
        words.Rect().Fill(24, 24, 14, 10);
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
    constexpr double secondsOfNews = 4;
    _words->Set(words);
    _words->Style.Color = kind == Kind::Trouble ? Look::Worse : Look::Ink;
    _until = kind == Kind::Trouble ? std::numeric_limits<double>::infinity() : _clock->UnscaledTime() + secondsOfNews;
    Object().SetActive(true);
}

void MapEditorNotice::Update()
{
    if (_clock->UnscaledTime() > _until)
        Hide();
}
} // namespace QvEd
