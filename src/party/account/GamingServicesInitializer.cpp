#include "party/account/GamingServicesInitializer.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "party/account/GameTimeProvider.h"
#include "party/services/IAuthService.h"
#include "party/services/ServiceFailure.h"

void GamingServicesInitializer::Inject(Container& services)
{
    _auth = &services.Get<IAuthService>();
    _gameTime = &services.Get<GameTimeProvider>();
}

Task<> GamingServicesInitializer::Initialize()
{
    if (!_auth->IsInitialized()) {
        const Task<> initializing = _auth->Initialize();
        if (co_await Outcome(initializing) != TaskStatus::Completed) {
            Log::Exception(initializing.Error());
            co_return;
        }
    }
    _isInitialized.Set(true);
}

Task<> GamingServicesInitializer::SignIn()
{
    if (!_auth->IsSignedIn()) {
        try {
            co_await _auth->SignInAnonymously();
        } catch (const ServiceFailure& failure) { // who plays alone has no services, and misses nothing
            if (!std::exchange(_hasWarned, true)) // it is tried again and again
                Log::Information(std::string("Nobody to play with: ") + failure.what());
            co_return;
        }
        if (!_isSignedIn.Value()) {
            Log::Information("Signed in: " + _auth->PlayerId());
            AskForTime().Forget();
        }
    }
    _isSignedIn.Set(true);
}

Task<> GamingServicesInitializer::AskForTime()
{
    const auto now = co_await _auth->ServerTime();
    _gameTime->UpdateNetworkTime(now - _gameTime->Age());
}
