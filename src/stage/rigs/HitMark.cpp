/*
 * Adds a centred ring to a rig as a child object and returns the timeline that animates it. Each
 * call adds another ring, so a rig needs just one call.
 */
#include "stage/rigs/HitMark.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"

namespace
{
AnimationClipPtr HitClip()
{
    using enum AnimatedProperty;
    // Made at the first call and shared by all marks. Within 0.22 seconds the ring grows from 0.35
    // to full size while it fades from 0.9 to nothing.
    static const auto clip =
        std::make_shared<const AnimationClip>(AnimationClip{"Hit",
                                                            0.22f,
                                                            {{"", ScaleX, {{0, 0.35f}, {0.22f, 1}}},
                                                             {"", ScaleY, {{0, 0.35f}, {0.22f, 1}}},
                                                             {"", Alpha, {{0, 0.9f}, {0.22f, 0}}}}});
    return clip;
}
} // namespace

Timeline& AddHitMark(SceneObject& rig, float height, float size)
{
    SceneObject& mark = rig.AddChild("Hit");
    mark.SetLocalPosition({0, height, 0});
    auto& ring = mark.Add<SpriteRenderer>(rig.Services().Get<Assets>().Get<Picture>("Pictures/effects/ring"), size);
    ring.Pivot = {0.5f, 0.5f};
    ring.Layer = WorldLayer::Above;
    ring.Order = -1; // health bars stay readable
    return mark.Add<Timeline>(HitClip());
}
