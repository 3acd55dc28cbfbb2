#pragma once
#include "engine/container/Container.h"
#include "engine/math/Vector3.h"

// How items are held that wait in a pool. Bind one beside the pool to change it.
struct ReconfigurablePoolConfig {
    bool LeaveEnabledInPool = false;
    Vector3 PositionInPool; // in the parent of the pool's items
};

// A pool of configurable components: they are configured when they go out and cleared when they come back.
template <class T>
class ConfigurablePool final : public Pool<T, typename T::Config>
{
public:
    void Inject(Container& services) override
    {
        if (const auto* config = services.Find<ReconfigurablePoolConfig>())
            _config = *config;
    }

private:
    void OnCreated(T& item) override
    {
        SceneObject& object = item.Object();
        object.Name += "_" + std::to_string(_count++);
        _parent = object.Parent();
        item.Configure({});
        object.SetActive(_config.LeaveEnabledInPool);
    }
    void OnSpawned(T& item) override { item.Object().SetActive(true); }
    void Reinitialize(typename T::Config config, T& item) override { item.Configure(std::move(config)); }
    void OnDespawned(T& item) override
    {
        SceneObject& object = item.Object();
        item.Configure({});
        object.SetActive(_config.LeaveEnabledInPool);
        if (object.Parent() != _parent.Get())
            object.SetParent(_parent.Get());
        object.SetLocalPosition(_config.PositionInPool);
    }
    void OnDestroyed(T& item) override { item.Object().Destroy(); }

    ReconfigurablePoolConfig _config;
    Handle<SceneObject> _parent;
    int _count = 0;
};
