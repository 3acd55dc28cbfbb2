/*
 * Holds the roots of a scene and its container, and brings the whole tree to life through Hooks.
 * Objects added before Wake only gather; their Awake waits until Wake has supplied them all.
 */
#include "engine/scene/Scene.h"

Scene::Scene(std::string name, Hooks& hooks, Container* outerServices)
    : Name(std::move(name)), _hooks(hooks), _services(std::make_unique<Container>(outerServices, this))
{
}

Scene::~Scene()
{
    while (!_roots.empty())
        _roots.back()->Destroy();
    _hooks.FreeDestroyed(); // before the services that they use
}

SceneObject& Scene::AddUnbuilt(std::string name)
{
    _roots.emplace_back(new SceneObject(*this, std::move(name)));
    _roots.back()->_active = true;
    _roots.back()->_building = true;
    return *_roots.back();
}

SceneObject& Scene::AddObject(std::string name)
{
    SceneObject& object = AddUnbuilt(std::move(name));
    // Once the scene is awake, an empty object has nothing to supply or wake, so it counts as
    // built at once.
    object._building = _building;
    return object;
}

SceneObject& Scene::AddObject(std::string name, const SceneObject::Build& build)
{
    SceneObject& object = AddUnbuilt(std::move(name));
    object.BuildWith(build);
    return object;
}

SceneObject* Scene::Find(std::string_view path) const
{
    return SceneObject::FindIn(_roots, path);
}

void Scene::Wake()
{
    _services->Build();
    _hooks.FinishBuilding(*this);
}
