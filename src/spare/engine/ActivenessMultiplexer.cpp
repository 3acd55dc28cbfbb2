#include "spare/engine/ActivenessMultiplexer.h"

#include "reactive/Combine.h"

void ActivenessMultiplexer::Add(SceneObject& object, Observable<bool> activate)
{
    auto found = std::find_if(_sources.begin(), _sources.end(),
                              [&](const Switched& switched) { return switched.Object.Get() == &object; });
    if (found == _sources.end())
        found = _sources.insert(found, {object, {}});
    if (activate)
        found->Sources.push_back(std::move(activate));
}

void ActivenessMultiplexer::Add(std::span<SceneObject* const> objects, const Observable<bool>& activate)
{
    for (SceneObject* object : objects)
        Add(*object, activate);
}

Disposable ActivenessMultiplexer::SubscribeAll() const
{
    std::vector<Disposable> all;
    for (const auto& [object, sources] : _sources) {
        const auto setActive = [object](const std::vector<bool>& latest) {
            if (object)
                object->SetActive(std::find(latest.begin(), latest.end(), true) != latest.end());
        };
        if (sources.empty())
            setActive({});
        else
            all.push_back(CombineLatest(sources).Subscribe(setActive));
    }
    return Together(std::move(all));
}
