/*
 * Drives components through their life, from getting services through Awake, OnEnable, Start and
 * the updates to OnDisable and OnDestroy. A change to a tree sets flags first; then Settle walks a
 * Snapshot of its components and brings each to the state that the flags ask for. Hooks may change
 * the tree in the middle of a walk, so destroyed objects and components are only moved aside and
 * keep their memory until FreeDestroyed. The queues for Start and the updates hold plain pointers,
 * which FreeDestroyed clears before it frees anything.
 */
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

bool SupplyFromAround(Component& component)
{
    return component.Object().Services().Supply(component);
}
} // namespace

Hooks::~Hooks()
{
    FreeDestroyed();
}

// The components of a tree, or of several, as they stand now, parents first.
class Hooks::Snapshot
{
public:
    explicit Snapshot(Hooks& hooks) : _all(hooks._walk), _first(_all.size()), _end(_first) {}
    Snapshot(Hooks& hooks, const SceneObject& tree) : Snapshot(hooks) { Add(tree); }
    Snapshot(const Snapshot&) = delete;
    // Snapshots share _walk as a stack: one made inside a hook adds its part behind the outer one
    // and cuts it off here. They must therefore end in the reverse order of their making.
    ~Snapshot() { _all.resize(_first); }

    void Add(const SceneObject& tree)
    {
        for (const auto& component : tree._components)
            _all.push_back(component.get());
        for (const auto& child : tree._children)
            Add(*child);
        _end = _all.size();
    }
    template <class Function>
    void ForEach(const Function& function) const
    {
        // Goes by index, because a nested snapshot may make the vector reallocate. _end stays put,
        // so components added during the walk are not visited.
        for (std::size_t i = _first; i < _end; i++)
            function(*_all[i]);
    }

private:
    std::vector<Component*>& _all;
    const std::size_t _first;
    std::size_t _end;
};

void Hooks::RunStarts()
{
    while (!_toStart.empty()) {
        // The swap leaves _toStart free to collect components that become active during a Start;
        // the outer loop takes them in its next round.
        _starting.swap(_toStart);
        for (Component* component : _starting) {
            // Cleared even when Start is skipped, so that a component switched off meanwhile can
            // queue again when it comes back.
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
    _isSceneNew = false;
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
    // Switch leaves null gaps. Closing them moves the later entries, so the indices are written
    // anew: [A, null, C] becomes [A, C], and C goes from 2 to 1.
    for (auto& [components, hasGaps] : _live) {
        if (!std::exchange(hasGaps, false))
            continue;
        std::erase(components, nullptr);
        for (std::size_t i = 0; i < components.size(); i++)
            components[i]->_liveIndex = static_cast<std::uint32_t>(i);
    }
    // Destructors may destroy more, which lands in the emptied lists and gets another round.
    while (!_destroyedObjects.empty() || !_destroyedComponents.empty()) {
        for (auto* list : {&_toStart, &_updates, &_lateUpdates})
            std::erase_if(*list, [](Component* component) { return component->_destroyed; });
        auto objects = std::exchange(_destroyedObjects, {});
        auto components = std::exchange(_destroyedComponents, {});
        for (const auto& object : objects)
            EndAll(*object); // what was added since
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
    // Without services there is no Awake. While the component's Inject is still running, its
    // object is remembered, and WakeLate takes it up again.
    if (component._supply != Injectable::Supply::Done) {
        if (component._supply == Injectable::Supply::Running)
            _wakeLater.emplace_back(component._object);
        return;
    }
    component._awake = component._isWaking = true;
    Call(component, &Component::Awake);
}

void Hooks::Switch(Component& component)
{
    const bool active = component._awake && !component._isWaking && component._enabled && !component._destroyed &&
                        component.Object()._active;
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
            // A null keeps the other entries in place for whoever is walking the list.
            list[component._liveIndex] = nullptr;
            hasGaps = true;
        }
    }
    // Switched on, off and on again before RunStarts, a component still queues once.
    if (active && !component._started && !std::exchange(component._startWaits, true))
        _toStart.push_back(&component);
    Call(component, active ? &Component::OnEnable : &Component::OnDisable);
}

void Hooks::ActivityChanged(SceneObject& tree)
{
    if (tree.UpdateActivity())
        Settle(Snapshot(*this, tree));
}

bool Hooks::SupplyAll(SceneObject& tree, const std::function<bool(Component&)>& supply)
{
    bool suppliedAny = false;
    for (bool goesOn = true; goesOn; suppliedAny |= goesOn) {
        // Each round walks a fresh snapshot: if the first supplies A and its Inject adds B, the
        // second supplies B, and the third finds nothing and ends the loop.
        goesOn = false;
        Snapshot(*this, tree).ForEach([&](Component& component) {
            if (!component._destroyed && component._supply == Injectable::Supply::Missing)
                goesOn |= supply(component);
        });
    }
    return suppliedAny;
}

void Hooks::FinishBuilding(SceneObject& tree)
{
    SupplyAll(tree, SupplyFromAround);
    WakeBuilt(tree);
}

void Hooks::WakeBuilt(SceneObject& tree)
{
    tree.EndBuilding();
    Settle(Snapshot(*this, tree));
    WakeLate();
}

void Hooks::WakeLate()
{
    if (Container::_request) // some Inject has not ended
        return;
    // The list is emptied first, since FinishBuilding calls WakeLate again. An object below a
    // parent that is still being built is left to that parent's finishing.
    for (const Handle<SceneObject>& late : std::exchange(_wakeLater, {}))
        if (late && !late->IsParentBuilding())
            FinishBuilding(*late);
}

void Hooks::Settle(const Snapshot& components)
{
    // Two passes put the Awakes of the snapshot before its first OnEnable: for A and B the order
    // is Awake A, Awake B, OnEnable A, OnEnable B.
    components.ForEach([this](Component& component) { AwakeOnce(component); });
    components.ForEach([this](Component& component) {
        component._isWaking = false;
        Switch(component);
    });
}

void Hooks::FinishBuilding(Component& component)
{
    if (!component.Object().Services().Supply(component))
        return;
    AwakeOnce(component);
    component._isWaking = false;
    Switch(component);
    WakeLate();
}

void Hooks::FinishBuilding(Scene& scene)
{
    const auto& roots = scene._roots;
    for (bool suppliedAny = true; suppliedAny;) { // an Inject may add to any of them, or take one away
        suppliedAny = false;
        for (std::size_t i = 0; i < roots.size(); i++)
            suppliedAny |= SupplyAll(*roots[i], SupplyFromAround);
    }
    scene._building = false;
    _isSceneNew = true;
    Snapshot built(*this);
    for (const auto& root : roots) {
        root->EndBuilding();
        built.Add(*root);
    }
    Settle(built);
    WakeLate();
}

void Hooks::RunOnDestroy(Component& component)
{
    // Set first, so that Switch finds the component inactive and OnDisable comes before OnDestroy.
    component._destroyed = true;
    Switch(component);
    if (component._supply != Injectable::Supply::Missing) // else its making failed
        Call(component, &Component::OnDestroy);
}

void Hooks::EndAll(SceneObject& tree)
{
    for (bool foundAny = true; foundAny;) { // hooks may still add something: it ends with the tree
        foundAny = false;
        Snapshot(*this, tree).ForEach([&](Component& component) {
            // An earlier hook may have moved the object out of the tree, in which case it lives
            // on.
            if (component._destroyed || !component.Object().IsWithin(tree))
                return;
            foundAny = true;
            // What has begun to end can't leave any more.
            for (SceneObject* object = &component.Object(); !object->_destroyed; object = object->_parent)
                object->_destroyed = true;
            RunOnDestroy(component);
        });
    }
    Snapshot(*this, tree).ForEach([](Component& component) { component.EndTies(); });
}

void Hooks::Destroy(SceneObject& tree)
{
    if (std::exchange(tree._destroyed, true))
        return;
    tree.UpdateActivity();
    Settle(Snapshot(*this, tree)); // who leaves the tree in OnDisable lives on
    EndAll(tree);
    tree.ExpireAll();
    // Kept in memory until FreeDestroyed, as one of its own hooks may be the caller.
    _destroyedObjects.push_back(tree.TakeFromParent());
}

void Hooks::Destroy(Component& component)
{
    if (component._destroyed)
        return;
    RunOnDestroy(component);
    component.EndTies();
    component.Expire();
    _destroyedComponents.push_back(component.Object().Take(component));
}
