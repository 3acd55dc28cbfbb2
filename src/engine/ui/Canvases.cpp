#include "engine/ui/Canvases.h"
#include "engine/draw/WorldPainter.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/WorldCanvas.h"

static int Depth(const SceneObject& object)
{
    int depth = 0;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        depth++;
    return depth;
}

void Canvases::Fit()
{
    for (ScreenCanvas& canvas : _scenes.Live<ScreenCanvas>())
        canvas.Fit();
}

int Canvases::SceneNumber(const SceneObject& object) const
{
    const auto all = _scenes.All();
    return static_cast<int>(std::ranges::find(all, &object.GetScene(), &std::unique_ptr<Scene>::get) - all.begin());
}

bool Canvases::StandsBefore(const SceneObject& a, const SceneObject& b) const
{
    if (&a.GetScene() != &b.GetScene())
        return SceneNumber(a) < SceneNumber(b);
    const SceneObject* x = &a;
    const SceneObject* y = &b;
    for (int deeper = Depth(a) - Depth(b); deeper != 0; deeper += deeper > 0 ? -1 : 1)
        (deeper > 0 ? x : y) = (deeper > 0 ? x : y)->Parent();
    if (x == y)
        return Depth(a) < Depth(b);
    while (x->Parent() != y->Parent()) {
        x = x->Parent();
        y = y->Parent();
    }
    return x->Index() < y->Index();
}

const std::vector<Canvases::Sorted>& Canvases::InOrder()
{
    _canvases.clear();
    for (ScreenCanvas& canvas : _scenes.Live<ScreenCanvas>())
        _canvases.push_back(&canvas);
    const auto standsBefore = [this](const ScreenCanvas* a, const ScreenCanvas* b) {
        return StandsBefore(a->Object(), b->Object());
    };
    std::ranges::sort(_canvases, standsBefore);

    _inOrder.clear();
    for (ScreenCanvas* canvas : _canvases)
        for (const CanvasLayers::Layer& layer : canvas->_layers.Of(canvas->Object())) {
            const int order = layer.SortingOrder(canvas->SortingOrder);
            const auto place = std::ranges::upper_bound(_inOrder, order, {}, &Sorted::Order);
            _inOrder.insert(place, {&layer, order});
        }
    return _inOrder;
}

void Canvases::Draw(DrawList& list)
{
    for (const Sorted& sorted : InOrder())
        sorted.Layer->Draw(list, {});
}

std::optional<CanvasLayers::Hit> Canvases::Find(Vector2 pixels)
{
    const auto& layers = InOrder();
    for (auto sorted = layers.rbegin(); sorted != layers.rend(); ++sorted)
        if (auto hit = sorted->Layer->Find(pixels, {}))
            return hit;

    Hooks& hooks = _scenes.GetHooks();
    const Camera* camera = WorldPainter::ActiveCamera(hooks);
    if (!camera)
        return std::nullopt;
    const CameraView view = camera->View();
    std::optional<CanvasLayers::Hit> nearest;
    float nearestDepth = 0;
    for (WorldRenderer& renderer : hooks.Live<WorldRenderer>()) {
        auto* canvas = dynamic_cast<WorldCanvas*>(&renderer);
        if (!canvas)
            continue;
        const float depth = view.Depth(canvas->SortPoint());
        if (nearest && depth >= nearestDepth)
            continue;
        const auto& canvasLayers = canvas->_layers.Of(canvas->Object());
        for (auto layer = canvasLayers.rbegin(); layer != canvasLayers.rend(); ++layer)
            if (auto hit = layer->Find(pixels, view.ToPixels)) {
                nearest = hit;
                nearestDepth = depth;
                break;
            }
    }
    return nearest;
}
