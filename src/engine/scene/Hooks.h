#pragma once
#include "engine/scene/SceneObject.h"
#include <deque>

// The components of one class that are active now, oldest first. They may come and go while the list is walked: who
// comes is not visited any more.
template <class T>
class LiveComponents
{
public:
    class Iterator
    {
    public:
        Iterator(const std::vector<Component*>& list, std::size_t at, std::size_t end) : _list(list), _at(at), _end(end)
        {
            SkipGaps();
        }
        T& operator*() const { return static_cast<T&>(*_list[_at]); }
        Iterator& operator++()
        {
            ++_at;
            SkipGaps();
            return *this;
        }
        bool operator!=(const Iterator& other) const { return _at != other._at; }

    private:
        void SkipGaps()
        {
            while (_at < _end && !_list[_at])
                ++_at;
        }
        const std::vector<Component*>& _list;
        std::size_t _at;
        std::size_t _end;
    };

    explicit LiveComponents(const std::vector<Component*>& list) : _list(list), _size(list.size()) {}
    Iterator begin() const { return {_list, 0, _size}; }
    Iterator end() const { return {_list, _size, _size}; }

private:
    const std::vector<Component*>& _list;
    std::size_t _size;
};

// Runs the hooks of all components in their order, and frees what was destroyed when the frame is over.
// What a hook throws goes to the log, and the others go on.
class Hooks
{
public:
    Hooks() = default;
    Hooks(const Hooks&) = delete;
    ~Hooks();

    // The steps of a frame.
    void RunStarts(); // until none is waiting
    void RunUpdates();
    void RunLateUpdates();
    void FreeDestroyed();
    bool HasWaitingStarts() const { return _isSceneNew; } // of a scene that was built since the last RunStarts

    // The active components of a base class that says `using Listed = Base;`.
    template <class T>
    LiveComponents<T> Live()
    {
        return LiveComponents<T>(ListOf(ComponentKind::LiveListOf<T>()).Components);
    }

private:
    friend class Component;
    friend class Container;
    friend class Scene;
    friend class SceneObject;

    struct LiveList {
        std::vector<Component*> Components;
        bool HasGaps = false; // who went while the list may have been walked
    };
    class Snapshot;

    void ActivityChanged(SceneObject& tree); // its own flag or its parents' changed
    // Calls the function with every component of the tree, and then with those that it added, until it does nothing.
    bool SupplyAll(SceneObject& tree, const std::function<bool(Component&)>& supply); // whether it did anything
    void FinishBuilding(SceneObject& tree); // Inject for all, then the active ones wake
    void FinishBuilding(Component& component);
    void FinishBuilding(Scene& scene);
    void WakeBuilt(SceneObject& tree);
    void WakeLate();                         // when no Inject is running any more
    void Settle(const Snapshot& components); // wakes the active ones, then switches all to what they should be
    void Switch(Component& component);       // to what its object and its own flag say
    void Destroy(SceneObject& tree);
    void Destroy(Component& component);

    void AwakeOnce(Component& component);
    void RunOnDestroy(Component& component);
    void EndAll(SceneObject& tree); // OnDestroy, and what is tied to the components
    LiveList& ListOf(int number);

    std::vector<Component*> _walk;               // components of the trees that are being walked, the innermost last
    std::vector<Handle<SceneObject>> _wakeLater; // they moved while they were getting their services
    bool _isSceneNew = false;
    std::vector<Component*> _toStart;
    std::vector<Component*> _starting;
    std::vector<Component*> _updates;
    std::vector<Component*> _lateUpdates;
    std::deque<LiveList> _live; // by number; lists stay in place while others are added
    std::vector<std::unique_ptr<SceneObject>> _destroyedObjects;
    std::vector<std::unique_ptr<Component>> _destroyedComponents;
};
