#include "TestGame.h"
#include "party/MPPartyService.h"
#include "party/match/MPGameSessionManager.h"

// A battle's scene finds all that it takes to play with others, and says that nobody is there yet.
TEST(PartyBindings, StandInEveryScene)
{
    TestGame game;
    EXPECT_FALSE(game.Get<MPPartyService>().IsConnected());
    EXPECT_FALSE(game.Get<MPGameSessionManager>().TryInitializeMPSession());
    EXPECT_EQ(game.Get<MPPartyService>().ObservableStatus.Value(), MPPartyService::SearchPartyStatus::Idle);
}
