#include "party/account/GameNewsProvider.h"

#include "engine/container/Container.h"
#include "party/account/GamingServicesInitializer.h"
#include "party/services/IAuthService.h"

void GameNewsProvider::Inject(Container& services)
{
    _auth = &services.Get<IAuthService>();
    services.Get<GamingServicesInitializer>()
        .IsSignedIn()
        .Subscribe([this](bool isSignedIn) {
            if (isSignedIn)
                AskForNews().Forget();
        })
        .AddTo(_ended.Token());
}

Task<> GameNewsProvider::AskForNews()
{
    const std::vector<GameNewsEntry> entries = co_await Wait(_auth->News(), _ended.Token());
    if (!entries.empty())
        _newsEntriesStream.Publish(entries);
}
