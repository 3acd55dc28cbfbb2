#include "engine/ui/CanvasLayers.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/SubCanvas.h"

namespace
{
bool Covers(const Component& component, Vector2 pixels, const Matrix4& worldToPixels, Vector2& local)
{
    const auto seen = FlatPointAt(pixels, worldToPixels * component.Object().ToWorld());
    if (!seen)
        return false;
    local = *seen;
    return component.Object().Rect()->Area().Contains(local);
}
} // namespace

int CanvasLayers::Layer::SortingOrder(int ofCanvas) const
{
    return _sorted ? _sorted->SortingOrder : ofCanvas;
}

void CanvasLayers::Layer::Draw(DrawList& list, const Matrix4& worldToPixels) const
{
    _outerAlphas.clear();
    float alpha = 1;
    for (const auto& [what, who] : _entries) {
        const SceneObject& object = who->Object();
        switch (what) {
        case Step::BeginGroup:
            _outerAlphas.push_back(alpha);
            alpha *= static_cast<CanvasGroup*>(who)->Alpha;
            list.SetTint({1, 1, 1, alpha});
            break;
        case Step::EndGroup:
            alpha = _outerAlphas.back();
            _outerAlphas.pop_back();
            list.SetTint({1, 1, 1, alpha});
            break;
        case Step::BeginClip:
            list.SetTransform(worldToPixels * object.ToWorld());
            list.PushClip(object.Rect()->Area());
            break;
        case Step::EndClip:
            list.PopClip();
            break;
        case Step::Draw:
            if (alpha <= 0)
                break;
            list.SetTransform(worldToPixels * object.ToWorld());
            static_cast<Graphic*>(who)->Draw(list, object.Rect()->Area());
            break;
        }
    }
    list.ResetTransform();
    list.SetTint(Colors::White);
}

std::optional<CanvasLayers::Hit> CanvasLayers::Layer::Find(Vector2 pixels, const Matrix4& worldToPixels) const
{
    const Graphic* top = nullptr;
    Vector2 topPoint;
    int clips = 0;
    int clippedSince = 0; // the number of the outermost clip that the point lies outside of
    for (const auto& [what, who] : _entries) {
        Vector2 local;
        if (what == Step::BeginClip) {
            clips++;
            if (!clippedSince && !Covers(*who, pixels, worldToPixels, local))
                clippedSince = clips;
        } else if (what == Step::EndClip) {
            if (clippedSince == clips)
                clippedSince = 0;
            clips--;
        } else if (what == Step::Draw && !clippedSince) {
            const auto* graphic = static_cast<const Graphic*>(who);
            if (!graphic->TakesHits || !Covers(*who, pixels, worldToPixels, local))
                continue;
            const Rectangle area = graphic->Rect().Area();
            if (!graphic->IsHit((local - area.Lower()) / area.Size()))
                continue;
            top = graphic;
            topPoint = local;
        }
    }
    if (!top)
        return std::nullopt;
    const SceneObject& object = top->Object();
    return Hit{&top->Object(), object.ToWorld().Point(topPoint), Normalized(object.ToWorld().Direction({0, 0, -1}))};
}

const std::vector<CanvasLayers::Layer>& CanvasLayers::Of(SceneObject& canvas)
{
    if (_listedVersion != canvas.Rect()->TreeVersion()) {
        _listedVersion = canvas.Rect()->TreeVersion();
        _layers.clear();
        _layers.emplace_back(nullptr);
        List(canvas, 0);
    }
    return _layers;
}

template <class T>
static T* ActiveOn(const SceneObject& object)
{
    T* component = object.Get<T>();
    return component && component->IsActive() ? component : nullptr;
}

void CanvasLayers::List(SceneObject& object, std::size_t layer)
{
    if (!object.IsActive() || !object.Rect())
        return;
    using Step = Layer::Step;
    if (const auto* sorted = ActiveOn<SubCanvas>(object)) {
        layer = _layers.size();
        _layers.emplace_back(sorted);
        for (CanvasGroup* around : _groups)
            _layers[layer]._entries.push_back({Step::BeginGroup, around});
    }
    CanvasGroup* group = ActiveOn<CanvasGroup>(object);
    if (group) {
        _groups.push_back(group);
        _layers[layer]._entries.push_back({Step::BeginGroup, group});
    }
    ClipArea* clip = ActiveOn<ClipArea>(object);
    if (clip)
        _layers[layer]._entries.push_back({Step::BeginClip, clip});

    for (const auto& component : object.Components())
        if (component->IsActive() && dynamic_cast<Graphic*>(component.get()))
            _layers[layer]._entries.push_back({Step::Draw, component.get()});
    for (const auto& child : object.Children())
        List(*child, layer);

    if (clip)
        _layers[layer]._entries.push_back({Step::EndClip, clip});
    if (group) {
        _groups.pop_back();
        _layers[layer]._entries.push_back({Step::EndGroup, group});
    }
}
