/*
 * Checks the map for problems and frames the tiles they lie on. Check does the work at once, while
 * changes to tiles and objects merely mark the result as old. LateUpdate then checks again and
 * tells its listeners, but only if the last check found something.
 */
#include "editor/view/MapProblemMarks.h"

#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorSession.h"
#include "editor/view/TileHighlighter.h"
#include "engine/container/Container.h"
#include "look/Look.h"

namespace QvEd
{
void MapProblemMarks::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _touch = &services.Get<MapTouchCatcher>();
}

void MapProblemMarks::Start()
{
    EdMap& map = _session->Map();
    map.Tiles.OnTileChanged.Subscribe([this] { _isOld = true; }).AddTo(*this);
    for (Event<MapObjectBase&>* change : {&map.Objects.OnCreated, &map.Objects.OnRemoved, &map.Objects.OnChanged})
        change->Subscribe([this] { _isOld = true; }).AddTo(*this);
    // With the problems gone, LateUpdate stays idle until someone calls Check for the new map.
    _session->OnMapChanged.Subscribe([this] { Clear(); }).AddTo(*this);
}

void MapProblemMarks::Clear()
{
    _problems.clear();
    while (!Object().Children().empty())
        Object().Children().back()->Destroy();
}

const std::vector<MapProblem>& MapProblemMarks::Check()
{
    Clear();
    _isOld = false;
    _problems = FindMapProblems(_session->Map().Document());
    for (const MapProblem& problem : _problems)
        if (problem.Where)
            TileHighlighter::AddTo(Object(), Look::Worse).HighlightTile(*problem.Where);
    return _problems;
}

void MapProblemMarks::LateUpdate()
{
    // Waits for the release, so a long stroke is checked once at its end and not at every tile.
    if (_problems.empty() || !_isOld || _touch->CurrentInfo().Pressing)
        return;
    Check();
    OnCheckedAgain.Publish();
}
} // namespace QvEd
