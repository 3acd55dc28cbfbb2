#include "engine/ui/AfterImage.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Graphics.h"
#include "engine/ui/CanvasLayers.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/SubCanvas.h"

namespace
{
constexpr float LeavingSeconds = 0.12f;

class AfterImage final : public Graphic
{
public:
    std::unique_ptr<DrawList> Seen; // set by the maker, like the next one
    Vector2 Middle;                 // in pixels
    float EndScale = 1;
    std::uint64_t DeviceStamp = 0;

    void Inject(Container& services) override { _clock = &services.Get<Clock>(); }
    void Update() override
    {
        _seconds += _clock->UnscaledFrameTime();
        if (_seconds >= LeavingSeconds)
            Object().Destroy();
    }
    void Draw(DrawList& list, const Rectangle&) override
    {
        if (list.Pictures().White().Stamp != DeviceStamp)
            return; // the device has lost its pictures meanwhile
        const float left = 1 - _seconds / LeavingSeconds;
        list.Repeat(*Seen, Middle, EndScale + (1 - EndScale) * left, left);
    }

private:
    const Clock* _clock = nullptr;
    float _seconds = 0;
};

int SortingOrderOf(const SceneObject& object, const ScreenCanvas& canvas)
{
    const auto* sorted = object.GetAbove<SubCanvas>();
    return sorted ? sorted->SortingOrder : canvas.SortingOrder;
}
} // namespace

void LeaveAfterImage(SceneObject& leaving, float endScale)
{
    auto* canvas = leaving.GetAbove<ScreenCanvas>();
    if (!canvas || !leaving.IsActive() || canvas->Object().IsDestroyed())
        return;
    auto& graphics = leaving.Services().Get<Graphics>();
    auto seen = std::make_unique<DrawList>(graphics.List().Pictures(), graphics.Fonts());
    seen->Clear(graphics.List().WindowSize());
    CanvasLayers layers;
    for (const CanvasLayers::Layer& layer : layers.Of(leaving))
        layer.Draw(*seen, {});
    SceneObject& object = canvas->Object().AddChild("Leaving");
    object.Add<SubCanvas>().SortingOrder = SortingOrderOf(leaving, *canvas);
    object.SetIndex(0); // what went before, such as a window on its veil, stays above
    auto& image = object.Add<AfterImage>();
    image.EndScale = endScale;
    image.DeviceStamp = graphics.List().Pictures().White().Stamp;
    image.TakesHits = false;
    image.Middle = leaving.ToWorld().Point(leaving.Rect()->Area().Center()).Flat();
    image.Seen = std::move(seen);
}
