/*
 * Keeps the scenes that can be loaded, those that are, and a queue of requests. LoadAlone,
 * LoadOnTop and Unload queue a request and hand back its task; RunRequests carries the queue out
 * in order and ends each task, well or with the exception that was thrown. The loaded scenes stand
 * in the order of loading, and the active one is among them or null; SetActive and Close tell the
 * outer services when it changes.
 */
#include "engine/scene/Scenes.h"
#include "base/Clock.h"

Scenes::Scenes(Container& outerServices, Clock& clock) : _outerServices(outerServices), _clock(clock) {}

Scenes::~Scenes()
{
    CloseAll();
}

void Scenes::CloseAll()
{
    // Newest first, so a scene goes before the one it builds on, which had to be loaded earlier.
    // Close shortens the list, and that ends the loop.
    while (!_loaded.empty())
        Close(*_loaded.back());
}

void Scenes::Register(std::string name, Builder builder, std::string buildsOn)
{
    if (!_registered.try_emplace(name, Registered{std::move(builder), std::move(buildsOn)}).second)
        throw std::logic_error("Two scenes are called '" + name + "'");
}

Task<> Scenes::LoadAlone(std::string name, Bindings bindings)
{
    return Ask({Request::Kind::LoadAlone, std::move(name), std::move(bindings), {}});
}

Task<> Scenes::LoadOnTop(std::string name, Bindings bindings)
{
    return Ask({Request::Kind::LoadOnTop, std::move(name), std::move(bindings), {}});
}

Task<> Scenes::Unload(std::string name)
{
    return Ask({Request::Kind::Unload, std::move(name), {}, {}});
}

Task<> Scenes::Ask(Request request)
{
    return _requests.emplace_back(std::move(request)).Ending.Task();
}

bool Scenes::RunRequests()
{
    // The queue is emptied before the first request runs. What a builder asks for meanwhile goes
    // into the new queue and waits for the next call, and the vector in this loop never grows
    // under it.
    const std::vector<Request> requests = std::exchange(_requests, {});
    for (const Request& request : requests) {
        try {
            Run(request);
            request.Ending.TryComplete();
        } catch (...) {
            // A failure goes to whoever waits for this one request; those behind it still run.
            request.Ending.TryFail(std::current_exception());
        }
    }
    return !requests.empty();
}

void Scenes::Run(const Request& request)
{
    if (request.Kind == Request::Kind::Unload) {
        const Scene* scene = Find(request.Name);
        if (!scene)
            throw std::logic_error("The scene '" + request.Name + "' is not loaded");
        Close(*scene);
        return;
    }
    auto registered = _registered.find(request.Name);
    if (registered == _registered.end())
        throw std::logic_error("There is no scene '" + request.Name + "'");
    // Only after the name was found, so that a wrong name closes nothing.
    if (request.Kind == Request::Kind::LoadAlone)
        CloseAll();
    Open(request.Name, registered->second, request.Bind);
}

Scene& Scenes::Open(const std::string& name, const Builder& builder, const Bindings& bindings)
{
    return Open(name, {builder, {}}, bindings);
}

Scene& Scenes::Open(const std::string& name, const Registered& registered, const Bindings& bindings)
{
    Container* outer = &_outerServices;
    if (!registered.BuildsOn.empty()) {
        Scene* below = Find(registered.BuildsOn);
        if (!below)
            throw std::logic_error("The scene '" + name + "' needs '" + registered.BuildsOn + "' to be loaded");
        outer = &below->Services();
    }
    // The scene is listed, and active if no other is, before its builder runs, so the builder can
    // already find it by name. The reference stays good when the vector grows, because that moves
    // only the pointers.
    Scene& scene = *_loaded.emplace_back(std::make_unique<Scene>(name, _hooks, outer));
    if (!_active)
        SetActive(scene);
    try {
        if (bindings)
            bindings(scene.Services());
        registered.Build(scene);
        scene.Wake();
    } catch (...) {
        // A scene that is half built leaves the list again, and with it the active place if it had
        // that.
        Close(scene);
        throw;
    }
    _clock.NoteSceneLoaded();
    return scene;
}

void Scenes::Close(const Scene& scene)
{
    const auto place = std::ranges::find(_loaded, &scene, &std::unique_ptr<Scene>::get);
    // The scene must be in the list. It is held here until the function ends, so that it is
    // destroyed only when neither the list nor the active pointer leads to it any more.
    const std::unique_ptr<Scene> closing = std::move(*place);
    _loaded.erase(place);
    if (_active == &scene) {
        _active = nullptr;
        _outerServices.SetScene(nullptr);
        if (!_loaded.empty())
            SetActive(*_loaded.back());
    }
}

void Scenes::SetActive(Scene& scene)
{
    _active = &scene;
    _outerServices.SetScene(&scene);
}

Scene* Scenes::Find(std::string_view name) const
{
    // Of two loaded scenes with one name, the older is found, and so it is also the one that
    // Unload closes.
    for (const auto& scene : _loaded)
        if (scene->Name == name)
            return scene.get();
    return nullptr;
}

SceneObject* Scenes::FindObject(std::string_view path) const
{
    for (const auto& scene : _loaded)
        if (SceneObject* found = scene->Find(path))
            return found;
    return nullptr;
}
