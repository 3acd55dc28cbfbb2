#pragma once
#include "engine/scene/SceneObject.h"
#include "reactive/ConfigUtility.h"

// A component that its owner configures, again and again, instead of constructing it with arguments. DoConfigure gets
// each request with a fresh lifecycle, to which everything is tied that is built for this configuration:
//
//     struct HealthBarConfig { … };
//     class HealthBar final : public ConfigurableBehaviour<HealthBarConfig, HealthBar> {
//         void DoConfigure(const ConfigRequest<Config>& request, const Lifecycle<HealthBar>& lifecycle) override
//         {
//             if (const Config* config = request.TryGetConfigData())
//                 config->Unit->Health.Subscribe([this](int health) { … }).AddTo(lifecycle);
//         }
//     };
//
// A request without data clears the component, for instance when a pool takes it back.
template <class TConfig, class T>
class ConfigurableBehaviour : public Component, public IConfigurable<TConfig>, public ILifecycleReporter<T>
{
public:
    using Config = TConfig;

    void Configure(ConfigRequest<TConfig> request) final;
    Observable<Lifecycle<T>> ObservableLifecycle() const final { return _utility.ObservableLifecycle(); }

protected:
    virtual void DoInit() {} // once, before the first DoConfigure
    virtual void DoConfigure(const ConfigRequest<TConfig>& /*request*/, const Lifecycle<T>& /*lifecycle*/) {}
    // If so, requests wait while the component is not active, and it is cleared when it ceases to be. Such a class
    // calls these two hooks when it overrides them.
    virtual bool RequiresEnabled() const { return false; }
    void OnEnable() override { SetAlive(true); }
    void OnDisable() override { SetAlive(false); }
    // Whether requests reach the component: now and after each change. Fails when the component is destroyed.
    Observable<bool> ObserveAliveness();

    // Of the configuration applied last; none before the first and after it was finished.
    const std::optional<Lifecycle<T>>& CurrentLifecycle() const { return _currentLifecycle; }
    const TConfig* TryGetCurrentConfig() const { return _currentRequest.TryGetConfigData(); }
    // The component has done what it was configured for. Its factory takes it back.
    void FinishCurrentLifecycleInternal();

private:
    void SetAlive(bool alive)
    {
        if (_alive && RequiresEnabled() && _alive->Value() != alive)
            _alive->Publish(alive);
    }

    ConfigUtility<TConfig, T> _utility;
    std::optional<BehaviorSubject<bool>> _alive; // once somebody asks
    std::optional<Lifecycle<T>> _currentLifecycle;
    ConfigRequest<TConfig> _currentRequest;
};

template <class TConfig, class T>
void ConfigurableBehaviour<TConfig, T>::Configure(ConfigRequest<TConfig> request)
{
    _utility.Configure(std::move(request));
    if (!_utility.Initialize(ObserveAliveness(), static_cast<T&>(*this)))
        return;
    DoInit();
    _utility.ObservableConfigRequests().Subscribe([this](const ConfigRequestAndLifecycle<TConfig, T>& applied) {
        _currentLifecycle = applied.Lifecycle;
        _currentRequest = applied.ConfigRequest;
        DoConfigure(applied.ConfigRequest, applied.Lifecycle);
    });
}

template <class TConfig, class T>
Observable<bool> ConfigurableBehaviour<TConfig, T>::ObserveAliveness()
{
    if (!_alive) {
        _alive.emplace(!RequiresEnabled() || IsActive());
        Token().OnCancel([this] {
            _alive->Fail(std::make_exception_ptr(Cancelled("Behaviour '" + Object().Name + "' has been destroyed")));
        });
    }
    return *_alive;
}

template <class TConfig, class T>
void ConfigurableBehaviour<TConfig, T>::FinishCurrentLifecycleInternal()
{
    _currentLifecycle.reset();
    _currentRequest = {};
    _utility.FinishLatestLifecycle();
}
