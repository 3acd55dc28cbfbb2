#include "arena/views/ArenaVisualizedNavPath.h"

#include "arena/battle/FixUtil.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/LineRenderer.h"

Template ArenaVisualizedNavPathTemplate()
{
    return {"NavLine", [](SceneObject& object) {
                object.Add<ArenaVisualizedNavPath>();
                object.Add<LineRenderer>().StartColor = Colors::White.WithAlpha(0.6f);
            }};
}

void ArenaVisualizedNavPath::Configure(const QvSim::Nav::NavPath& path, bool isAIDebug)
{
    auto& line = *Object().Get<LineRenderer>();
    for (const QvSim::Nav::NavPoint& point : path.Points())
        line.Points.push_back(FixUtil::ToVec3(point.Position) + Vector3{0, 0.2f, 0});
    if (isAIDebug)
        line.StartColor = line.EndColor = Colors::Red;
}

void ArenaVisualizedNavPath::Update()
{
    _timerExpire -= Object().Services().Get<Clock>().FrameTime();
    if (_timerExpire <= 0)
        Object().Destroy();
}
