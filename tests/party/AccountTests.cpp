/*
 * Checks signing in, the news, the player's name and the stored credentials without a real online
 * service. A container builds the account services around one FakeAuth, whose fields the tests
 * change to make the service fail or have news. The last test works on save files instead and
 * reads them back through a second manager, as a new start of the game would.
 */
#include "base/TestFolder.h"
#include "engine/container/Container.h"
#include "party/account/GameNewsProvider.h"
#include "party/account/GameOnlineCredsSave.h"
#include "party/account/GameTimeProvider.h"
#include "party/account/GamingServicesInitializer.h"
#include "party/account/LocalSavePlayerInfoService.h"
#include "party/services/IAuthService.h"
#include "party/services/ServiceFailure.h"

namespace
{
// Answers when the test says so.
struct FakeAuth final : IAuthService {
    bool IsReady = false, IsIn = false;
    int SignIns = 0;
    bool Works = true;
    std::vector<NewsEntry> Written;

    bool IsInitialized() const override { return IsReady; }
    // A failure comes back as a failed task and is not thrown. IsReady is not raised here, so the
    // initializer has to go by the task's outcome.
    Task<> Initialize() override { return Works ? Task<>() : FailedTask(ServiceFailure(0, "away")); }
    bool IsSignedIn() const override { return IsIn; }
    Task<> SignInAnonymously() override
    {
        // Failed attempts count too.
        ++SignIns;
        IsIn = Works;
        return Works ? Task<>() : FailedTask(ServiceFailure(0, "away"));
    }
    std::string PlayerId() const override { return "p1"; }
    Task<std::chrono::system_clock::time_point> ServerTime() override
    {
        // A fixed moment, 70 years of 365 days after the clock's epoch, so that a test can compare
        // exactly.
        return CompletedTask(std::chrono::system_clock::time_point(std::chrono::hours(24 * 365 * 70)));
    }
    Task<std::vector<NewsEntry>> News() override { return CompletedTask(Written); }
};

struct Account : testing::Test {
    const NewPlayerFolder Folder;
    ::Clock Clock{Clock::Run::Stepped};
    FakeAuth Auth;
    // Declared last and so destroyed first, while the clock and the fake that it was given still
    // exist.
    Container Services;

    Account()
    {
        Services.Bind<FakeAuth, IAuthService>().Instance(Auth);
        Services.Bind<GameTimeProvider>().Value(Clock);
        Services.Bind<GamingServicesInitializer>();
        Services.Bind<GameNewsProvider>();
    }
    GamingServicesInitializer& Initializer() { return Services.Get<GamingServicesInitializer>(); }
};

TEST_F(Account, FailsQuietlyAndCanTryAgain)
{
    Auth.Works = false;
    // The service's failure must not reach the caller: both tasks have to complete, and only the
    // two flags tell that it did not work.
    Initializer().Initialize().ThrowUnlessCompleted();
    Initializer().SignIn().ThrowUnlessCompleted();
    EXPECT_FALSE(Initializer().IsInitialized().Value());
    EXPECT_FALSE(Initializer().IsSignedIn().Value());
    Auth.Works = true;
    Initializer().Initialize();
    Initializer().SignIn();
    Initializer().SignIn();
    EXPECT_TRUE(Initializer().IsInitialized().Value());
    EXPECT_TRUE(Initializer().IsSignedIn().Value());
    // One failed attempt and one that worked; the third call does not get as far as the service.
    EXPECT_EQ(Auth.SignIns, 2) << "who is signed in does not sign in again";
    EXPECT_EQ(Services.Get<GameTimeProvider>().CurrentServerTimeUTC(), Auth.ServerTime().Value());
}

TEST_F(Account, ShowsNewsOnceThereAreSome)
{
    Auth.Written = {{"May 1", "Hello", "Slugs!"}};
    std::vector<std::string> titles;
    const auto listen = [&] {
        // An empty list must not be announced, as at(0) would throw on it.
        Services.Get<GameNewsProvider>().NewsEntries().Subscribe(
            [&](const std::vector<GameNewsEntry>& entries) { titles.push_back(entries.at(0).Title); });
    };
    listen();
    EXPECT_TRUE(titles.empty());
    Initializer().SignIn();
    // Who subscribes late is told at once what there is, so both listeners note "Hello".
    listen();
    EXPECT_EQ(titles, (std::vector<std::string>{"Hello", "Hello"}));
}

TEST_F(Account, GivesNewPlayersANameAndKeepsIt)
{
    FrameWaits frames(Clock);
    LocalSaveManager save(frames);
    // The clock is not stepped in this test, so what is saved must reach the file without waiting
    // for a frame.
    save.SaveAtOnce();
    save.LoadOrCreate();
    LocalSavePlayerInfoService first(save);
    const std::string given = first.Username().Value();
    // "Player42" gives 42. The prefix is checked first, so that stoi is not reached with some
    // other name.
    EXPECT_TRUE(given.starts_with("Player") && std::stoi(given.substr(6)) <= 9998) << given;
    // A second service over the same save finds the name, so it is kept in the save and not in the
    // service.
    EXPECT_EQ(LocalSavePlayerInfoService(save).Username().Value(), given);
    EXPECT_TRUE(first.UpdateUsername("Ann").Value());
    EXPECT_EQ(first.Username().Value(), "Ann");
    LocalSaveManager next(frames);
    ASSERT_TRUE(next.TryLoad());
    EXPECT_EQ(next.Data().PlayerInformation->DisplayName, "Ann") << "also when the game is started again";
    // An empty name counts as having none.
    first.UpdateUsername("");
    EXPECT_FALSE(first.HasUsername());

    GameOnlineCredsSave credentials(save);
    EXPECT_EQ(credentials.PlatformPlayerID(), std::nullopt);
    credentials.SetCredentials("platform", "login");
    EXPECT_EQ(credentials.PlatformPlayerID(), "platform");
    EXPECT_EQ(credentials.CustomLoginID(), "login");
}
} // namespace
