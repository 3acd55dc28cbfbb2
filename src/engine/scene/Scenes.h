#pragma once
#include "engine/scene/Scene.h"
#include "reactive/Task.h"

class Clock;

// The scenes that are loaded, and those that can be. A scene is a builder function under a name: it adds objects and
// binds services. Loading and unloading happen at the start of the next frame, never inside a handler.
class Scenes final
{
public:
    using Builder = std::function<void(Scene& scene)>;
    using Bindings = std::function<void(Container& services)>;

    // Every scene finds the outer services too.
    Scenes(Container& outerServices, Clock& clock);
    ~Scenes();

    // A scene that builds on another, which has to be loaded, finds that one's services too.
    void Register(std::string name, Builder builder, std::string buildsOn = {});

    // The task ends when the scene is awake; its Start hooks follow. What is bound here is there before the builder
    // runs.
    Task<> LoadAlone(std::string name, Bindings bindings = {}); // ends all other scenes
    Task<> LoadOnTop(std::string name, Bindings bindings = {});
    Task<> Unload(std::string name);

    Scene* Find(std::string_view name) const;
    std::span<const std::unique_ptr<Scene>> All() const { return _loaded; }
    SceneObject* FindObject(std::string_view path) const; // in any scene

    // The one that gets new objects without a parent. The first that is loaded, until somebody sets another.
    Scene* Active() const { return _active; }
    void SetActive(Scene& scene);

    Hooks& GetHooks() { return _hooks; }
    template <class T>
    LiveComponents<T> Live()
    {
        return _hooks.Live<T>();
    }

    // Builds a scene at once: for tools and tests.
    Scene& Open(const std::string& name, const Builder& builder, const Bindings& bindings = {});
    bool RunRequests(); // for the loop. False when there were none
    void CloseAll();

private:
    struct Registered {
        Builder Build;
        std::string BuildsOn;
    };
    struct Request {
        enum class Kind { LoadAlone, LoadOnTop, Unload } Kind;
        std::string Name;
        Bindings Bind;
        TaskSource<> Ending;
    };

    Task<> Ask(Request request);
    void Run(const Request& request);
    Scene& Open(const std::string& name, const Registered& registered, const Bindings& bindings);
    void Close(const Scene& scene);

    Container& _outerServices;
    Clock& _clock;
    Hooks _hooks;
    std::unordered_map<std::string, Registered> _registered;
    std::vector<std::unique_ptr<Scene>> _loaded;
    Scene* _active = nullptr;
    std::vector<Request> _requests;
};
