#include "base/Text.h"
#include "online/connection/VirtualNetwork.h"
#include "online/messages/Heard.h"
#include "party/match/MPGameSession.h"

#include <gtest/gtest.h>

namespace
{
struct Device {
    Device() { Network.AddTemplate(CommunicatorTemplate(Directory)); }
    ~Device()
    {
        Session.reset();
        Network.Shutdown(true);
    }
    template <class Event>
    void Announce(Event event = {})
    {
        event.NetworkPlayerNumber = Session->SimSession().LocalNetworkPlayerNumber;
        Session->SendEvent(Event::EventName, event);
    }
    MPResimulationHelper& HostsRecord() { return Directory.HostCommunicator()->ResimulationHelper(); }

    NetworkManager Network;
    PlayerCommunicatorDirectory Directory;
    MPPlayerCommunicatorManager Communicators{Network, Directory};
    std::optional<MPGameSession> Session;
};

struct GameSessions : testing::Test {
    GameSessions()
    {
        Host.Network.StartHost(Network.Host("ann"));
        Pass();
        for (const auto& [friendly, name] : {std::pair{&Ben, "ben"}, {&Cat, "cat"}}) {
            friendly->Network.StartClient(Network.Join(name));
            Pass();
        }
        for (Device* device : {&Host, &Ben, &Cat})
            device->Session.emplace(device->Directory);
        Pass();
    }
    void Pass()
    {
        for (int tick = 0; tick < 4; ++tick) {
            Network.Advance(1.0 / 15);
            for (Device* device : {&Host, &Ben, &Cat})
                device->Network.Update(1.0 / 15);
        }
    }

    VirtualNetwork Network;
    Device Host, Ben, Cat; // players 1, 2 and 3
};
} // namespace

TEST_F(GameSessions, HoldEventsBackUntilTheHostIsReadyAndKeepTheirOrder)
{
    std::string heard;
    Host.Session->OnReceivedControlMessage.Subscribe([&](const ControlEvent& event) {
        const auto* state = std::get_if<ControlEvent_PlayerState>(&event);
        heard += state ? Format("state {0} of {1}, ", int(state->CurrentState), state->NetworkPlayerNumber)
                       : Format("start {0}, ", std::get<ControlEvent_StartMatch>(event).NetworkPlayerNumber);
    });
    Host.Session->SimSession().SetSessionState(SessionState::Initializing);
    ControlEvent_PlayerState state;
    for (const MPPlayerState each : {MPPlayerState::LobbyReady, MPPlayerState::PlayerLeft}) {
        state.CurrentState = each;
        Ben.Announce(state);
    }
    Cat.Announce<ControlEvent_StartMatch>();
    Pass();
    Ben.Announce<ControlEvent_StartMatch>();
    Pass();
    EXPECT_EQ(heard, "");
    Host.Session->SimSession().SetSessionState(SessionState::Initialized);
    EXPECT_EQ(heard, "start 3, start 2, state 5 of 2, ");
}

TEST_F(GameSessions, HearOnePlayerAloneUntilTheyAreTiredOfIt)
{
    MPSimSession& session = Host.Session->SimSession();
    std::string heard;
    const auto note = [&](std::int32_t player, const ControlEvent_PlayerState&) { heard += std::to_string(player); };
    session.RegisterEventHandler<ControlEvent_PlayerState>("test", "wave", 1, note);
    EXPECT_THROW(session.RegisterEventHandler<ControlEvent_PlayerState>("test", "wave", 7, note), std::logic_error);
    const auto wave = [&] {
        for (Device* device : {&Ben, &Cat})
            device->Session->SendEvent("wave", ControlEvent_PlayerState());
        Pass();
    };
    wave();
    EXPECT_EQ(heard, "2");
    session.RemoveEventHandlerGroup("test");
    wave();
    EXPECT_EQ(heard, "2");

    MPCommunicator& cat = *Host.Directory.Find(3);
    const auto callback =
        cat.On<ControlEvent_PlayerState>("wave", [&](const ControlEvent_PlayerState&) { heard += "!"; });
    cat.OnInternal("wink", callback);
    wave();
    cat.Remove(callback);
    Cat.Session->SendEvent("wink", ControlEvent_PlayerState());
    wave();
    EXPECT_EQ(heard, "2!");
}

// Others' orders come through the door where the battle checks them.
TEST_F(GameSessions, RecordWhatTheHostSaysAndNothingBesides)
{
    for (Device* device : {&Ben, &Cat}) {
        device->HostsRecord().RecordCommandsServerRpc("Forged", "{}");
        device->Directory.OwnPlayerCommunicator.Value()->ResimulationHelper().RecordCommandsServerRpc("Forged", "{}");
    }
    Pass();
    EXPECT_EQ(Host.HostsRecord().RecordedCommandList().Count(), 0u);
    Host.HostsRecord().RecordCommandsForResim = false;
    Host.HostsRecord().RecordCommandsServerRpc("Unwanted", "{}");
    Host.HostsRecord().RecordCommandsForResim = true;
    Host.HostsRecord().RecordCommandsServerRpc("Wanted", "{}");
    Pass();
    ASSERT_EQ(Cat.HostsRecord().RecordedCommandList().Count(), 1u);
    EXPECT_EQ(Cat.HostsRecord().RecordedCommandList().Items()[0].EventName.Text(), "Wanted");
}

TEST_F(GameSessions, ForgetTheOthersWhenTheConnectionFails)
{
    Host.Directory.RemovePlayer(2);
    EXPECT_EQ(Host.Directory.ObservableMpCommunicators.Count(), 2u);
    Network.Break("ben");
    Pass();
    EXPECT_EQ(Ben.Directory.ObservableMpCommunicators.Count(), 0u);
    EXPECT_EQ(Ben.Directory.OwnPlayerCommunicator.Value(), nullptr);
}

TEST(Heard, IsOneShortLine)
{
    EXPECT_EQ(Heard{"ben\n0.1 error: \x1b[2J"}.ToString(), "ben 0.1 error:  [2J");
    EXPECT_EQ(Heard{"\xff\xfe"}.ToString(), "(no text)");
    const std::string words = std::string(196, 'a') + "ä" + std::string(500, 'b');
    EXPECT_EQ(Heard{words}.ToString(), std::string(196, 'a')) << "it ends with a whole letter";
}
