#include "TwoDevices.h"
#include "party/match/MPGameSession.h"

namespace
{
using Lines = std::vector<std::string>;

struct OnlineMatch : TwoDevices {
    std::unique_ptr<MPGameSession> Anns, Bens;
    Lines AnnHeard, BenHeard;

    OnlineMatch()
    {
        Ann.Party->CreateLobby("Ann's", "ember", 1, false);
        Pass(0.3);
        Ben.Party->FindParty("ember", 1);
        Pass(3);
        Anns = std::make_unique<MPGameSession>(Ann.Directory);
        Bens = std::make_unique<MPGameSession>(Ben.Directory);
        Pass(0.2);
        Note(*Anns, AnnHeard);
        Note(*Bens, BenHeard);
    }
    static void Note(MPGameSession& session, Lines& heard)
    {
        session.OnReceivedControlMessage.Subscribe([&heard](const ControlEvent& event) {
            if (const auto* started = std::get_if<ControlEvent_StartMatch>(&event))
                heard.push_back("start " + std::to_string(started->NetworkPlayerNumber));
            else if (const auto* state = std::get_if<ControlEvent_PlayerState>(&event))
                heard.push_back("state " + std::to_string(state->NetworkPlayerNumber) + " " +
                                std::to_string(static_cast<int>(state->CurrentState)));
        });
    }
    void BenStarts(std::int32_t as = 2)
    {
        ControlEvent_StartMatch event;
        event.NetworkPlayerNumber = as;
        Bens->SendEvent(ControlEvent_StartMatch::EventName, event);
        Pass(0.2);
    }
};

TEST_F(OnlineMatch, HoldsPlayersBackUntilTheHostsBattleIsReady)
{
    Anns->SimSession().SetSessionState(SessionState::Initializing);
    BenStarts();
    Bens->SetLocalState(MPPlayerState::ArenaPlaying);
    Bens->SetLocalState(MPPlayerState::PlayerLeft);
    Pass(0.2);
    EXPECT_TRUE(AnnHeard.empty());
    EXPECT_FALSE(Ben.Directory.HostCommunicator()->IsReady());
    Anns->SimSession().SetSessionState(SessionState::Initialized);
    EXPECT_EQ(AnnHeard, (Lines{"start 2", "state 2 5"}));
    Pass(0.2);
    EXPECT_TRUE(Ben.Directory.HostCommunicator()->IsReady());

    Anns->SetLocalState(MPPlayerState::PlayerLeft);
    Pass(0.2);
    EXPECT_EQ(BenHeard, Lines{"state 1 5"}) << "clients hear everything at once";
    BenStarts(1);
    EXPECT_EQ(AnnHeard.size(), 2u) << "nobody speaks for another";
}

TEST_F(OnlineMatch, GivesTheLevelAndAFreshSeedToAll)
{
    MPCommunicator& host = *Ann.Directory.HostCommunicator();
    const int before = host.RandomSeed.Value();
    Anns->SetupArena("ember", "level_1");
    EXPECT_EQ(host.LevelId.Value().Text(), "level_1") << "inside the call";
    EXPECT_NE(host.RandomSeed.Value(), before);
    Bens->SetupArena("frost", "level_2");
    Pass(0.2);
    EXPECT_EQ(Ben.Directory.HostCommunicator()->LevelId.Value().Text(), "level_1");
    EXPECT_EQ(Ben.Directory.HostCommunicator()->RandomSeed.Value(), host.RandomSeed.Value());
}

TEST_F(OnlineMatch, KeepsClientsBehindTheHost)
{
    MPSimSession& client = Bens->SimSession();
    EXPECT_EQ(client.CurrentFrame().Value(), -1);
    EXPECT_EQ(client.FrameStepSeconds, Fixed::Ratio(1, 15));
    client.SetSessionState(SessionState::Initializing);
    EXPECT_GT(client.ForceUpdateSim(0), 0) << "the host has told nothing yet";
    EXPECT_EQ(Anns->SimSession().ForceUpdateSim(110), 0);
    Pass(0.5);
    struct Case {
        std::int64_t Frame, Ahead;
    };
    for (const Case& c : {Case{109, 0}, Case{110, 10}, Case{91, 0}, Case{90, -10}})
        EXPECT_EQ(client.ForceUpdateSim(c.Frame), c.Ahead) << c.Frame;
    client.SetSessionState(SessionState::Idle);
    EXPECT_EQ(client.CurrentFrame().Value(), 90);
    client.SetSessionState(SessionState::Initializing);
    EXPECT_EQ(client.CurrentFrame().Value(), -1);
}
} // namespace
