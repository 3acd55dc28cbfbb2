/*
 * Checks what three connected players tell each other around a battle: control events, the level
 * and its seed, the host's frame and the recorded commands. The fixture connects all of them
 * before their sessions begin, and Pass carries messages between them. A Device writes the events
 * it receives into Heard as text, so that one comparison covers their content and their order. Two
 * tests stand apart from the fixture: one pins down the bytes a newcomer is sent, the other how
 * received text is made fit to print.
 */
#include "base/Text.h"
#include "online/connection/VirtualNetwork.h"
#include "online/messages/Heard.h"
#include "online/session/SessionMessage.h"
#include "party/match/MPGameSession.h"

#include <gtest/gtest.h>

namespace
{
struct Device {
    Device() { Network.AddTemplate(CommunicatorTemplate(Directory)); }
    ~Device()
    {
        // Done by hand, as the shutdown below runs before the members are destroyed, and the
        // session should be gone by then.
        Session.reset();
        Network.Shutdown(true);
    }
    void Begin()
    {
        Session.emplace(Directory);
        Session->OnReceivedControlMessage.Subscribe([this](const ControlEvent& event) {
            const auto* state = std::get_if<ControlEvent_PlayerState>(&event);
            // Other kinds of event than these two would make std::get throw.
            Heard += state ? Format("state {0} of {1}, ", int(state->CurrentState), state->NetworkPlayerNumber)
                           : Format("start {0}, ", std::get<ControlEvent_StartMatch>(event).NetworkPlayerNumber);
        });
    }
    // Fills in the sender's own number, without which the others would not hear the event.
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
    std::string Heard; // what the players told each other around a battle
};

struct GameSessions : testing::Test {
    GameSessions()
    {
        Host.Network.StartHost(Network.Host("ann"));
        Pass();
        // They join one after the other with a Pass between, which fixes their numbers: Ben is 2
        // and Cat 3.
        for (const auto& [friendly, name] : {std::pair{&Ben, "ben"}, {&Cat, "cat"}}) {
            friendly->Network.StartClient(Network.Join(name));
            Pass();
        }
        for (Device* device : {&Host, &Ben, &Cat})
            device->Begin();
        Pass();
    }
    void Pass()
    {
        // Four ticks of 1/15 second, the host first in each, leave time for a message to go
        // through the host to the other client.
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

// Games find what they say to each other by its place. When this fails, raise SessionVersion, so that older ones keep
// away, and write down what is said now: part, member and bytes of all that a newcomer hears of the host.
TEST(Communicators, ChangeWithTheirVersionOnly)
{
    VirtualNetwork network;
    Device host;
    host.Network.StartHost(network.Host("ann"));
    // A bare connection without a NetworkManager, so that the test sees the messages as they are
    // sent.
    const auto newcomer = network.Join("ben");
    network.Advance(1);
    host.Network.Update(1);
    network.Advance(1);
    std::string members;
    // Takes the member messages whose second byte is 1. "1.0:38" then means part 1, member 0, and
    // 38 bytes after the head.
    while (const auto event = newcomer->Take())
        if (const std::string& said = event->Text; said.starts_with(char(MessageKind::Member)) && said[1] == 1)
            members += Format("{0}.{1}:{2} ", int(said[5]), int(said[6]), said.size() - MemberMessageHead);
    EXPECT_EQ(int(SessionVersion), 4);
    EXPECT_EQ(members, "0.0:1 0.1:4 0.2:4 0.3:4 1.0:38 1.1:1 1.2:4 3.1:4 ");
}

TEST_F(GameSessions, HoldEventsBackUntilTheHostIsReadyAndKeepTheirOrder)
{
    // From here on the host keeps what he receives to himself, until the state becomes
    // Initialized.
    Host.Session->SimSession().SetSessionState(SessionState::Initializing);
    Ben.Session->SetLocalState(MPPlayerState::LobbyReady);
    Ben.Session->SetLocalState(MPPlayerState::PlayerLeft);
    Cat.Announce<ControlEvent_StartMatch>();
    Pass();
    Ben.Announce<ControlEvent_StartMatch>();
    Pass();
    EXPECT_EQ(Host.Heard, "");
    EXPECT_EQ(Cat.Heard, "state 1 of 2, state 5 of 2, start 2, ") << "clients hear everything at once";
    EXPECT_FALSE(Ben.Directory.HostCommunicator()->IsReady());
    Host.Session->SimSession().SetSessionState(SessionState::Initialized);
    // No Pass is needed, as the host already has the events. The starts come in the order of
    // arrival; of Ben's two states only the last is told, and after them.
    EXPECT_EQ(Host.Heard, "start 3, start 2, state 5 of 2, ");
    Pass();
    EXPECT_TRUE(Ben.Directory.HostCommunicator()->IsReady());
}

TEST_F(GameSessions, LetNobodySpeakForAnother)
{
    // Sent without Announce, which would replace the false number. Ben is 2 and speaks as 1.
    ControlEvent_StartMatch forged;
    forged.NetworkPlayerNumber = 1;
    Ben.Session->SendEvent(ControlEvent_StartMatch::EventName, forged);
    Pass();
    EXPECT_EQ(Cat.Heard, "");
}

TEST_F(GameSessions, TellAllTheHostsLevelWithAFreshSeed)
{
    MPCommunicator& host = *Host.Directory.HostCommunicator();
    const int before = host.RandomSeed.Value();
    Host.Session->SetupArena("ember", "level_1");
    EXPECT_EQ(host.LevelId.Value().Text(), "level_1") << "inside the call";
    EXPECT_NE(host.RandomSeed.Value(), before);
    // A client's call must change nothing: the host's level and seed stay in force.
    Ben.Session->SetupArena("frost", "level_2");
    Pass();
    EXPECT_EQ(Ben.Directory.HostCommunicator()->LevelId.Value().Text(), "level_1");
    EXPECT_EQ(Ben.Directory.HostCommunicator()->RandomSeed.Value(), host.RandomSeed.Value());
}

TEST_F(GameSessions, KeepClientsBehindTheHost)
{
    MPSimSession& client = Ben.Session->SimSession();
    EXPECT_EQ(client.CurrentFrame().Value(), -1);
    EXPECT_EQ(client.FrameStepSeconds, Fixed::Ratio(1, 15));
    client.SetSessionState(SessionState::Initializing);
    EXPECT_GT(client.ForceUpdateSim(0), 0) << "the host has told nothing yet";
    // The host is not held up by anybody; his call makes 110 the frame that the clients go by.
    EXPECT_EQ(Host.Session->SimSession().ForceUpdateSim(110), 0);
    Pass();
    Pass();
    struct Case {
        std::int64_t Frame, Ahead;
    };
    // The results fit a client who aims at frame 100, ten behind the host's 110. At 110 he is 10
    // ahead and at 90 he is 10 behind; at 109 and 91 he is off by 9, which still counts as 0.
    for (const Case& c : {Case{109, 0}, Case{110, 10}, Case{91, 0}, Case{90, -10}})
        EXPECT_EQ(client.ForceUpdateSim(c.Frame), c.Ahead) << c.Frame;
    client.SetSessionState(SessionState::Idle);
    // The last frame asked about outlasts Idle and is forgotten when the next battle initializes.
    EXPECT_EQ(client.CurrentFrame().Value(), 90);
    client.SetSessionState(SessionState::Initializing);
    EXPECT_EQ(client.CurrentFrame().Value(), -1);
}

TEST_F(GameSessions, HearOnePlayerAloneUntilTheyAreTiredOfIt)
{
    MPSimSession& session = Host.Session->SimSession();
    std::string heard;
    const auto note = [&](std::int32_t player, const ControlEvent_PlayerState&) { heard += std::to_string(player); };
    // The 1 is not a player's number: it brings the wave of Ben, who is player 2. A 7 fits nobody
    // and throws.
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
    // The same callback now listens to two names, and one Remove must end both. So just the wave
    // before it adds a "!".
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
        // Clients try it on the host's record and on their own; neither may add to what the host
        // has recorded.
        device->HostsRecord().RecordCommandsServerRpc("Forged", "{}");
        device->Directory.OwnPlayerCommunicator.Value()->ResimulationHelper().RecordCommandsServerRpc("Forged", "{}");
    }
    Pass();
    EXPECT_EQ(Host.HostsRecord().RecordedCommandList().Count(), 0u);
    // The switch works at the moment of the call, so "Unwanted" is not made up for when recording
    // is on again.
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
    // Ben is taken out while still connected, which leaves the host and Cat. His connection breaks
    // only afterwards, when the host no longer lists him.
    Host.Directory.RemovePlayer(2);
    EXPECT_EQ(Host.Directory.ObservableMpCommunicators.Count(), 2u);
    Network.Break("ben");
    Pass();
    // Ben's own device must forget everybody, himself included, so that no pointer to a
    // communicator that is gone remains.
    EXPECT_EQ(Ben.Directory.ObservableMpCommunicators.Count(), 0u);
    EXPECT_EQ(Ben.Directory.OwnPlayerCommunicator.Value(), nullptr);
}

TEST(Heard, IsOneShortLine)
{
    // The line break and the escape character each become a space, so that received text can't
    // start a new line or steer a terminal.
    EXPECT_EQ(Heard{"ben\n0.1 error: \x1b[2J"}.ToString(), "ben 0.1 error:  [2J");
    // These bytes are not valid UTF-8, and nothing printable is left of them.
    EXPECT_EQ(Heard{"\xff\xfe"}.ToString(), "(no text)");
    // In UTF-8 the "ä" takes bytes 197 and 198. A cut between the two would leave half a letter,
    // so the text has to end before it.
    const std::string words = std::string(196, 'a') + "ä" + std::string(500, 'b');
    EXPECT_EQ(Heard{words}.ToString(), std::string(196, 'a')) << "it ends with a whole letter";
}
