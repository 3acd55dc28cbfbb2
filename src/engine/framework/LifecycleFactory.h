#pragma once
#include "base/Log.h"
#include "engine/framework/ConfigurablePool.h"
#include "reactive/Lifecycle.h"

// Gives a configured component out of its pool, and puts it back when its lifecycle is finished: who wants one only
// creates it. A component whose lifecycle is cancelled does not go back.
template <class T>
class LifecycleFactory final : public Factory<T, typename T::Config>
{
public:
    using Config = typename T::Config;

    explicit LifecycleFactory(std::string id = {}) : _id(std::move(id)) {}
    void Inject(Container& services) override { _pool = &services.Get<ConfigurablePool<T>>(_id); }

    T* Create(Config config) override { return Begin(std::move(config)).Object; }
    // The same, together with the lifecycle that has begun.
    Lifecycle<T> Begin(Config config);

private:
    std::string _id;
    ConfigurablePool<T>* _pool = nullptr;
};

// Binds the factory of one kind of component with a pool of its own. Say on the result how the components are made:
//     BindLifecycleFactory<ArenaSlug>(arena).FirstSize(20).FromTemplate(slug).Under("Slugs");
template <class T>
PoolItems<T>& BindLifecycleFactory(Container& services, const std::string& id = {})
{
    services.Bind<LifecycleFactory<T>, Factory<T, typename T::Config>>(id).Value(id).Eager();
    return services.BindPool<ConfigurablePool<T>>(id);
}

template <class T>
Lifecycle<T> LifecycleFactory<T>::Begin(Config config)
{
    T& item = _pool->Spawn(std::move(config));
    std::optional<Lifecycle<T>> begun;
    item.ObservableLifecycle().Subscribe([&begun](const Lifecycle<T>& lifecycle) { begun = lifecycle; }).Dispose();
    if (!begun)
        throw std::logic_error("This component began no lifecycle.");
    begun->Task.OnEnd([pool = _pool, &item, task = begun->Task] {
        if (task.Status() == TaskStatus::Completed)
            pool->Despawn(item);
        else if (task.Status() == TaskStatus::Failed)
            Log::Exception(task.Error());
    });
    return *begun;
}
