#include "party/account/GamingServicesInitializer.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "party/account/GameTimeProvider.h"
#include "party/services/IAuthService.h"
#include "party/services/ServiceFailure.h"

Task<> GamingServicesInitializer::Initialize()
{
    auto& auth = _services->Get<IAuthService>();
    if (!auth.IsInitialized()) {
        const Task<> initializing = auth.Initialize();
        if (co_await Outcome(initializing) != TaskStatus::Completed) {
            Log::Exception(initializing.Error());
            co_return;
        }
    }
    _isInitialized.Set(true);
}

Task<> GamingServicesInitializer::SignIn()
{
    auto& auth = _services->Get<IAuthService>();
    if (!auth.IsSignedIn()) {
        try {
            co_await auth.SignInAnonymously();
        } catch (const ServiceFailure& failure) { // who plays alone has no services, and misses nothing
            if (!std::exchange(_hasWarned, true)) // it is tried again and again
                Log::Information(std::string("Nobody to play with: ") + failure.what());
            co_return;
        }
        if (!_isSignedIn.Value()) {
            Log::Information("Signed in: " + auth.PlayerId());
            AskForTime().Forget();
        }
    }
    _isSignedIn.Set(true);
}

Task<> GamingServicesInitializer::AskForTime()
{
    const auto now = co_await _services->Get<IAuthService>().ServerTime();
    auto& time = _services->Get<GameTimeProvider>();
    time.UpdateNetworkTime(now - time.Age());
}
