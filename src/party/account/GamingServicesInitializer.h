#pragma once
#include "engine/container/Injectable.h"
#include "reactive/ReactiveProperty.h"
#include "reactive/Task.h"

class GameTimeProvider;
class IAuthService;

class IOnlineServiceInitializer
{
public:
    virtual ~IOnlineServiceInitializer() = default;
    virtual Task<> Initialize() = 0; // neither fails: a failure is logged, and both can be repeated
    virtual Task<> SignIn() = 0;
    virtual const ReadOnlyReactiveProperty<bool>& IsInitialized() const = 0;
    virtual const ReadOnlyReactiveProperty<bool>& IsSignedIn() const = 0;
};

// Gets the online services ready and signs the player in. Whether reports may be sent is up to who sends them. What it
// tells only ever turns from false to true.
class GamingServicesInitializer final : public IOnlineServiceInitializer, public Injectable
{
public:
    void Inject(Container& services) override;

    Task<> Initialize() override;
    Task<> SignIn() override;
    const ReadOnlyReactiveProperty<bool>& IsInitialized() const override { return _isInitialized; }
    const ReadOnlyReactiveProperty<bool>& IsSignedIn() const override { return _isSignedIn; }

private:
    Task<> AskForTime();

    IAuthService* _auth = nullptr;
    GameTimeProvider* _gameTime = nullptr;
    ReactiveProperty<bool> _isInitialized{false};
    ReactiveProperty<bool> _isSignedIn{false};
    bool _hasWarned = false;
};
