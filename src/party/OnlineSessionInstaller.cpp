#include "party/OnlineSessionInstaller.h"

#include "base/Files.h"
#include "engine/container/Container.h"
#include "engine/loop/Engine.h"
#include "online/session/NetworkManager.h"
#include "party/MPPartyLevelManager.h"
#include "party/MPPartyService.h"
#include "party/account/GameNewsProvider.h"
#include "party/account/GameOnlineCredsSave.h"
#include "party/account/GameTimeProvider.h"
#include "party/account/GamingServicesInitializer.h"
#include "party/account/MultiplayerAvailabilityProvider.h"
#include "party/account/OnlineEnvironmentEndpoint.h"
#include "party/match/MPGameSessionManager.h"
#include "party/relay/MPRelayService.h"
#include "party/services/HostedServices.h"

namespace
{
std::string EnvironmentOf(Container& app)
{
    const auto* environment = app.Find<const IOnlineEnvironmentProvider>();
    return environment ? EnvironmentEndpointNames[static_cast<int>(environment->Environment())] : "";
}

// What talks to the services, and hears them once a frame.
class OnlineConnection final
{
public:
    explicit OnlineConnection(Container& app)
        : _engine(app.Get<Engine>()),
          _clock(app.Get<Clock>()),
          _thread(ServiceAddressOfThisGame(EnvironmentOf(app))),
          _client(_thread, _clock, Files::PlayerFolder() + "/device-id"),
          Auth(_client),
          Lobbies(_client, app.Get<FrameWaits>()),
          Relay(_client),
          Match(Relay, Network, app.Get<FrameWaits>(), _clock)
    {
        app.Get<FrameStreams>()
            .NetworkTick
            .Subscribe([this] {
                _thread.Deliver();
                Network.Update(_clock.UnscaledFrameTime());
                KeepPresent();
            })
            .AddTo(_ties);
    }

private:
    // A party waits for this device also while nobody sees its window.
    void KeepPresent()
    {
        if (Network.IsListening() != _presence.IsDisposed())
            return;
        if (Network.IsListening())
            _presence = _engine.RequestPresence()->AsDisposable().AddTo(_ties);
        else
            _presence.Dispose();
    }

    Engine& _engine;
    Disposable _presence;
    const Clock& _clock;
    ServiceThread _thread;
    ServiceClient _client;

public:
    NetworkManager Network;
    HostedAuthService Auth;
    HostedLobbyService Lobbies;
    HostedRelayService Relay;
    MPRelayService Match;

private:
    DisposableGroup _ties;
};
} // namespace

void InstallOnlineSession(Container& app)
{
    app.Bind<GameTimeProvider>().Value(app.Get<Clock>());
    app.Bind<GameOnlineCredsSave, IReadOnlyOnlineCredentials, IMutableOnlineCredentials>().From(
        [](Container& services) { return std::make_unique<GameOnlineCredsSave>(services.Get<LocalSaveManager>()); });
    app.Bind<OnlineConnection>().Value(app);
    auto& connection = app.Get<OnlineConnection>();
    app.Bind<NetworkManager>().Instance(connection.Network);
    app.Bind<HostedAuthService, IAuthService>().Instance(connection.Auth);
    app.Bind<HostedLobbyService, ILobbyService>().Instance(connection.Lobbies);
    app.Bind<HostedRelayService, IRelayService>().Instance(connection.Relay);
    app.Bind<MPRelayService>().Instance(connection.Match);
    app.Bind<GamingServicesInitializer, IOnlineServiceInitializer>().Eager();
}

void InstallParty(Container& game)
{
    game.Bind<GameNewsProvider>();
    game.Bind<MultiplayerAvailabilityProvider>();
    game.Bind<PlayerCommunicatorDirectory>();
    game.Bind<MPLobbyService>();
    game.Bind<MPPartyService>();
    game.Bind<MPGameSessionManager>();
    game.Bind<MPPartyLevelManager>();
}
