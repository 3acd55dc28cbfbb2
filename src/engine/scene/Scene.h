#pragma once
#include "engine/container/Container.h"
#include "engine/scene/Hooks.h"

// A tree of objects that lives and ends together, with the container that serves it.
class Scene final
{
public:
    Scene(std::string name, Hooks& hooks, Container* outerServices);
    ~Scene(); // destroys the objects, then ends what the container made

    const std::string Name;

    Container& Services() { return *_services; }
    Hooks& GetHooks() { return _hooks; }
    SceneObject& AddObject(std::string name);
    SceneObject& AddObject(std::string name, const SceneObject::Build& build);
    std::span<const std::unique_ptr<SceneObject>> Roots() const { return _roots; }
    bool IsAwake() const { return !_building; }

    SceneObject* Find(std::string_view path) const; // "Canvas/Panel/Build"
    // The first of all roots in their order.
    template <class T>
    T* Get(bool alsoInactive = false) const
    {
        for (const auto& root : _roots)
            if (T* found = root->template GetBelow<T>(alsoInactive))
                return found;
        return nullptr;
    }

    // Ends the building: eager services, Inject in tree order, then the active objects wake.
    void Wake();

private:
    friend class Component;
    friend class Container;
    friend class Hooks;
    friend class SceneObject;

    SceneObject& AddUnbuilt(std::string name);

    Hooks& _hooks;
    std::unique_ptr<Container> _services;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    bool _building = true;
};
