#include "engine/scene/Hooks.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UIRect.h"
#include "reactive/Continuations.h"

namespace
{
void Call(Component& component, void (Component::*hook)())
{
    auto call = [&] { (component.*hook)(); };
    CallGuarded(call);
}
} // namespace

Hooks::~Hooks()
{
    FreeDestroyed();
}

void Hooks::Collect(SceneObject& tree)
{
    for (const auto& component : tree._components)
        _walk.push_back(component.get());
    for (const auto& child : tree._children)
        Collect(*child);
}

template <class Function>
void Hooks::ForEachNow(SceneObject& tree, const Function& function)
{
    struct Walk {
        std::vector<Component*>& All;
        const std::size_t First = All.size();
        ~Walk() { All.resize(First); }
    } walk{_walk};
    Collect(tree);
    const std::size_t end = _walk.size();
    for (std::size_t i = walk.First; i < end; i++)
        function(*_walk[i]);
}

void Hooks::RunStarts()
{
    while (!_toStart.empty()) {
        _starting.swap(_toStart);
        for (Component* component : _starting) {
            component->_startWaits = false;
            if (!component->_active || component->_started)
                continue;
            component->_started = true;
            if (component->_kind->Updates)
                _updates.push_back(component);
            if (component->_kind->LateUpdates)
                _lateUpdates.push_back(component);
            Call(*component, &Component::Start);
        }
        _starting.clear();
    }
}

void Hooks::RunUpdates()
{
    for (Component* component : _updates)
        if (component->_active)
            Call(*component, &Component::Update);
}

void Hooks::RunLateUpdates()
{
    for (Component* component : _lateUpdates)
        if (component->_active)
            Call(*component, &Component::LateUpdate);
}

void Hooks::FreeDestroyed()
{
    for (auto& [components, hasGaps] : _live) {
        if (!std::exchange(hasGaps, false))
            continue;
        std::erase(components, nullptr);
        for (std::size_t i = 0; i < components.size(); i++)
            components[i]->_liveIndex = static_cast<std::uint32_t>(i);
    }
    while (!_destroyedObjects.empty() || !_destroyedComponents.empty()) {
        for (auto* list : {&_toStart, &_updates, &_lateUpdates})
            std::erase_if(*list, [](Component* component) { return component->_destroyed; });
        auto objects = std::exchange(_destroyedObjects, {});
        auto components = std::exchange(_destroyedComponents, {});
    }
}

Hooks::LiveList& Hooks::ListOf(int number)
{
    if (std::size_t(number) >= _live.size())
        _live.resize(number + 1);
    return _live[number];
}

void Hooks::AwakeOnce(Component& component)
{
    const SceneObject& object = component.Object();
    if (component._awake || component._destroyed || !object._active || object._building)
        return;
    component._awake = true;
    Call(component, &Component::Awake);
}

void Hooks::Switch(Component& component)
{
    const bool active = component._awake && component._enabled && !component._destroyed && component.Object()._active;
    if (active == component._active)
        return;
    component._active = active;
    if (component._kind->NeedsRect && component.Object()._rect)
        component.Object()._rect->TreeChanged();
    if (const int number = component._kind->LiveList; number >= 0) {
        auto& [list, hasGaps] = ListOf(number);
        if (active) {
            component._liveIndex = static_cast<std::uint32_t>(list.size());
            list.push_back(&component);
        } else {
            list[component._liveIndex] = nullptr;
            hasGaps = true;
        }
    }
    if (active && !component._started && !std::exchange(component._startWaits, true))
        _toStart.push_back(&component);
    Call(component, active ? &Component::OnEnable : &Component::OnDisable);
}

void Hooks::ActivityChanged(SceneObject& tree)
{
    if (!tree.UpdateActivity() || tree._building)
        return;
    if (tree._active)
        AwakeAll(tree);
    SwitchAll(tree);
}

void Hooks::SupplyAll(SceneObject& tree, const std::function<bool(Component&)>& supply)
{
    for (bool suppliedAny = true; suppliedAny;) {
        suppliedAny = false;
        ForEachNow(tree, [&](Component& component) {
            if (!component._destroyed && component._supply == Injectable::Supply::Missing)
                suppliedAny |= supply(component);
        });
    }
}

void Hooks::FinishBuilding(SceneObject& tree)
{
    SupplyAll(tree, [](Component& component) { return component.Object().Services().Supply(component); });
    WakeBuilt(tree);
}

void Hooks::WakeBuilt(SceneObject& tree)
{
    tree.EndBuilding();
    AwakeAll(tree);
    SwitchAll(tree);
}

void Hooks::AwakeAll(SceneObject& tree)
{
    ForEachNow(tree, [this](Component& component) { AwakeOnce(component); });
}

void Hooks::SwitchAll(SceneObject& tree)
{
    ForEachNow(tree, [this](Component& component) { Switch(component); });
}

void Hooks::FinishBuilding(Component& component)
{
    if (!component.Object().Services().Supply(component))
        return;
    AwakeOnce(component);
    Switch(component);
}

void Hooks::DisableForGood(Component& component)
{
    component._enabled = false;
    Switch(component);
}

void Hooks::RunOnDestroy(Component& component)
{
    component._destroyed = true;
    if (component._supply == Injectable::Supply::Done) // else its making failed
        Call(component, &Component::OnDestroy);
}

void Hooks::Destroy(SceneObject& tree)
{
    if (std::exchange(tree._destroyed, true))
        return;
    // Hooks may still add something to the tree: it ends with it.
    for (bool foundAny = true; foundAny;) {
        foundAny = false;
        ForEachNow(tree, [this](Component& component) { DisableForGood(component); });
        ForEachNow(tree, [&](Component& component) {
            if (component._destroyed)
                return;
            foundAny = true;
            RunOnDestroy(component);
        });
    }
    ForEachNow(tree, [](Component& component) { component.EndTies(); });
    tree.ExpireAll();
    _destroyedObjects.push_back(tree.TakeFromParent());
}

void Hooks::Destroy(Component& component)
{
    if (component._destroyed)
        return;
    DisableForGood(component);
    RunOnDestroy(component);
    component.EndTies();
    component.Expire();
    _destroyedComponents.push_back(component.Object().Take(component));
}
