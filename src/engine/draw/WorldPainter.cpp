/*
 * Finds the camera of the world and draws the renderers through it, then through its active
 * overlays. For each camera DrawThrough gathers the matching renderers, sorts them by layer, order
 * and depth, and notes which of them were seen. The list of entries is shared by these passes and
 * refilled in each.
 */
#include "engine/draw/WorldPainter.h"
#include "engine/scene/Hooks.h"
#include <algorithm>

namespace
{
// Leaves room for negative orders: layer 1 with order -1 gives 16777215, still far above layer 0
// with order 5. Orders must stay below half of this in size, or layers would mix.
constexpr int OrdersInLayer = 1 << 24;
} // namespace

Vector3 WorldRenderer::SortPoint() const
{
    return Object().Position();
}

Camera* WorldPainter::ActiveCamera(Hooks& hooks)
{
    Camera* active = nullptr;
    auto isOverlay = [&](Camera& camera) {
        for (Camera& base : hooks.Live<Camera>())
            if (std::ranges::find(base.Overlays, Handle<Camera>(camera)) != base.Overlays.end())
                return true;
        return false;
    };
    // Among equal priorities the last one listed wins.
    for (Camera& camera : hooks.Live<Camera>())
        if ((!active || camera.Priority >= active->Priority) && !isOverlay(camera))
            active = &camera;
    return active;
}

void WorldPainter::Draw(Hooks& hooks, DrawList& list)
{
    // Comes before the search for a camera, so that without one nothing counts as visible.
    for (WorldRenderer& renderer : hooks.Live<WorldRenderer>())
        renderer._isVisible = false;
    Camera* camera = ActiveCamera(hooks);
    if (!camera)
        return;
    list.Background = camera->Background;
    DrawThrough(*camera, false, hooks, list);
    for (const Handle<Camera>& overlay : camera->Overlays)
        if (overlay && overlay->IsActive())
            DrawThrough(*overlay, true, hooks, list);
}

void WorldPainter::DrawThrough(const Camera& camera, bool isOverlay, Hooks& hooks, DrawList& list)
{
    CameraView view = camera.View();
    _entries.clear();
    for (WorldRenderer& renderer : hooks.Live<WorldRenderer>())
        if (isOverlay ? renderer.OnlyThrough.Get() == &camera : !renderer.OnlyThrough)
            _entries.push_back({int(renderer.Layer) * OrdersInLayer + renderer.Order, view.Depth(renderer.SortPoint()),
                                int(_entries.size()), &renderer});
    std::ranges::sort(_entries, [](const Entry& a, const Entry& b) {
        if (a.Order != b.Order)
            return a.Order < b.Order;
        // The farther one comes first. The number decides between equals, because this sort does
        // not keep their order.
        return a.Depth != b.Depth ? a.Depth > b.Depth : a.Number < b.Number;
    });

    for (const Entry& entry : _entries) {
        // Renderers may leave their transform set, and the next one must not inherit it.
        list.ResetTransform();
        entry.Renderer->_isVisible |= entry.Renderer->Draw(list, view);
    }
    list.ResetTransform();
}
