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
    for (std::size_t i = 0; i < _roots.size(); i++) // hooks may add more
        _hooks.SupplyAll(*_roots[i],
                         [](Component& component) { return component.Object().Services().Supply(component); });
    _building = false;
    for (const auto& root : _roots)
        root->EndBuilding();
    std::vector<SceneObject*> built; // hooks may add and destroy others
    for (const auto& root : _roots)
        built.push_back(root.get());
    for (SceneObject* root : built)
        _hooks.AwakeAll(*root);
    for (SceneObject* root : built)
        _hooks.SwitchAll(*root);
}
