#pragma once
#include "engine/loop/Engine.h"
#include "hosting/TwoDevices.h"
#include "party/OnlineSessionInstaller.h"
#include "party/account/GamingServicesInitializer.h"

// The online services for one menu, in this process: nobody waits for a network. Friends have devices without a screen.
struct OnlineHome {
    explicit OnlineHome(Engine& game)
        : Store(game.Clock),
          Served(Store, game.Clock, Settings),
          Me(Served, game.Clock, Wire, "me"),
          Match(Me.Relay, Network, game.Waits, game.Clock),
          Ann(Served, game.Clock, Wire, "ann")
    {
        game.Streams.NetworkTick
            .Subscribe([this, &game] {
                const double seconds = game.Clock.UnscaledFrameTime();
                Wire.Advance(seconds);
                Network.Update(seconds);
                Ann.Frames.BeginFrame();
                Ann.Frame(seconds);
                Ann.Frames.ResumeOthers();
            })
            .AddTo(_ties);
    }

    void Install(Container& menu)
    {
        menu.Bind<IAuthService>().Instance(Me.Player);
        menu.Bind<ILobbyService>().Instance(Me.Service);
        menu.Bind<NetworkManager>().Instance(Network);
        menu.Bind<MPRelayService>().Instance(Match);
        menu.Bind<GameTimeProvider>().Value(menu.Get<Clock>());
        menu.Bind<GamingServicesInitializer>();
        InstallParty(menu);
        if (IsSignedIn)
            menu.Get<GamingServicesInitializer>().SignIn().Forget();
    }

    ServiceSettings Settings;
    MemoryStore Store;
    Lobbies Served;
    VirtualNetwork Wire;
    FakeServices Me;
    NetworkManager Network;
    MPRelayService Match;
    Device Ann; // a friend
    bool IsSignedIn = true;

private:
    DisposableGroup _ties;
};
