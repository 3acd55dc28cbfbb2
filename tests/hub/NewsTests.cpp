#include "hub/focus/CavernHubFocusManager.h"
#include "hub/windows/CavernWindowManager.h"
#include "hub/windows/SurveyManager.h"
#include "menus/MenuGame.h"
#include "party/account/GamingServicesInitializer.h"
#include "party/services/IAuthService.h"
#include "profile/saves/LocalTempSave.h"

namespace
{
struct ServicesWithNews final : IAuthService {
    bool IsInitialized() const override { return true; }
    Task<> Initialize() override { return {}; }
    bool IsSignedIn() const override { return true; }
    Task<> SignInAnonymously() override { return {}; }
    std::string PlayerId() const override { return "p1"; }
    Task<std::chrono::system_clock::time_point> ServerTime() override { return {}; }
    Task<std::vector<NewsEntry>> News() override
    {
        return CompletedTask(std::vector<NewsEntry>{{"May 1", "Hello", "Slugs!"}});
    }
};

class News : public MenuGame
{
protected:
    News() : MenuGame(1280, 720) {}
    void BindMore(Container& menu) override
    {
        MenuGame::BindMore(menu);
        menu.Bind<ServicesWithNews, IAuthService>().Value();
        menu.Bind<GamingServicesInitializer>();
        menu.Bind<GameNewsProvider>();
        menu.Bind<LocalTempSave>().Value(Remembered);
        menu.Bind<SurveyManager>();
        menu.Bind<CavernHubFocusManager>();
        menu.Bind<bool>(CavernWindowManager::ShownNews).Value(false);
    }
    std::size_t WindowsAtHome()
    {
        SceneObject& hub = Canvas->AddChild("Hub");
        hub.Add<CavernWindowManager>();
        Player.Wait(2);
        const auto windows = static_cast<std::size_t>(Canvas->Services().Get<ModalUI>().ModalCount());
        Player.Press(Key::Escape);
        Player.Wait(0.5);
        hub.Destroy(); // as for a battle
        return windows;
    }
};
} // namespace

TEST_F(News, AreShownOnceHoweverOftenThePlayerComesHome)
{
    OpenMenu();
    Canvas->Services().Get<GamingServicesInitializer>().SignIn().Forget();
    EXPECT_EQ(WindowsAtHome(), 1u);
    EXPECT_EQ(WindowsAtHome(), 0u);
}
