/*
 * Turns a path of the simulation into evenly spaced dots once, in Configure, then reveals and
 * fades them by age. Update advances the age and destroys the object when its time is up, while
 * Draw only reads what the other two left. Configure appends, so a second call would add its dots
 * to the first path.
 */
#include "arena/views/ArenaVisualizedNavPath.h"

#include "arena/battle/FixUtil.h"
#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"

namespace
{
constexpr float SecondsToLive = 3;
constexpr float SecondsToFade = 0.5f;
constexpr float Spacing = 0.55f;
constexpr float DotSize = 0.44f;
constexpr float EndSize = 1.2f;
constexpr float DotsPerSecond = 30; // by which they appear

void DrawFlat(DrawList& list, const CameraView& view, const Picture& picture, const Vector3& place, float size,
              const Color& tint)
{
    if (const std::optional<Vector2> center = view.WorldToScreen(place)) {
        const float width = size * view.PixelsPerUnit(view.Depth(place));
        // The height shrinks with the slant of the view, so the mark seems to lie on the ground: a
        // Forward.Y of -0.6 draws it at 60% of its width.
        list.Draw(picture, Rectangle::Around(*center, {width, width * std::abs(view.Forward.Y)}), tint);
    }
}
} // namespace

Template ArenaVisualizedNavPathTemplate()
{
    return {"NavLine", [](SceneObject& object) { object.Add<ArenaVisualizedNavPath>(); }};
}

ArenaVisualizedNavPath::ArenaVisualizedNavPath()
{
    Layer = WorldLayer::Marks;
    Order = 3;
}

void ArenaVisualizedNavPath::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _dot = services.Get<Assets>().Get<Picture>("Pictures/marks/path_dot");
    _end = services.Get<Assets>().Get<Picture>("Pictures/marks/path_end");
}

void ArenaVisualizedNavPath::Configure(const QvSim::Nav::NavPath& path, bool isAIDebug)
{
    if (isAIDebug)
        Tint = Colors::Red;
    float left = 0; // until the next dot
    std::optional<Vector3> last;
    for (const QvSim::Nav::NavPoint& point : path.Points()) {
        const Vector3 place = FixUtil::ToVec3(point.Position);
        const float length = last ? Distance(*last, place) : 0;
        // The remainder carries over corners. A first stretch of length 1 gets dots at 0 and 0.55,
        // left ends at 1.1, and the next dot falls 0.1 into the following stretch. A stretch of no
        // length skips the loop, so nothing is divided by zero.
        for (; last && left < length; left += Spacing)
            _dots.push_back(Lerp(*last, place, left / length));
        left -= length;
        last = place;
    }
    // The last point goes in whatever the spacing, because Draw takes the final dot for the end
    // mark.
    if (last)
        _dots.push_back(*last);
}

void ArenaVisualizedNavPath::Update()
{
    _age += _clock->FrameTime();
    if (_age >= SecondsToLive)
        Object().Destroy();
}

bool ArenaVisualizedNavPath::Draw(DrawList& list, const CameraView& view)
{
    // Full until an age of 2.5 seconds, then down to nothing at 3.
    const float opacity = Clamp01((SecondsToLive - _age) / SecondsToFade);
    const std::size_t shown = std::min(_dots.size(), std::size_t(_age * DotsPerSecond));
    for (std::size_t i = 0; i < shown; ++i) {
        // A swell runs along them.
        const float swell = 0.8f + 0.35f * std::max(0.0f, std::sin(float(i) * 0.55f - _age * 9));
        const bool isEnd = i + 1 == _dots.size();
        DrawFlat(list, view, isEnd ? *_end : *_dot, _dots[i], isEnd ? EndSize : DotSize * swell, Tint.Faded(opacity));
    }
    return shown > 0;
}
