/*
 * Loads and unloads registered scenes through requests that wait until RunRequests. What happens
 * is told by a service and a component that write down their end, and by the Menu, which writes
 * down the service it sees in the Game it is registered upon.
 */
#include "base/Clock.h"
#include "engine/scene/Scenes.h"
#include <gtest/gtest.h>

namespace
{
std::vector<std::string> Told;

struct Service {
    explicit Service(std::string name) : Name(std::move(name)) {}
    ~Service() { Told.push_back(Name + " ends"); }
    std::string Name;
};
struct Witness final : Component {
    void OnDestroy() override { Told.push_back(Object().Name + " ends"); }
};
} // namespace

TEST(Scenes, AreLoadedAndUnloadedByTheLoop)
{
    Clock clock(Clock::Run::Stepped);
    Container outer;
    Scenes scenes(outer, clock);
    scenes.Register("Game", [](Scene& scene) {
        scene.Services().Bind<Service>().Value("service");
        scene.AddObject("player").Add<Witness>();
    });
    scenes.Register(
        "Menu", [](Scene& scene) { Told.push_back(scene.Services().Get<Service>().Name + " seen by the menu"); },
        "Game");

    // Merely asks, so the task stays open until RunRequests. The extra binding reaches the scene's
    // own services.
    const Task<> game = scenes.LoadAlone("Game", [](Container& services) { services.Bind<int>("level").Value(7); });
    EXPECT_FALSE(game.HasEnded());
    scenes.RunRequests();
    game.ThrowUnlessCompleted();
    EXPECT_EQ(scenes.Active(), scenes.Find("Game"));
    EXPECT_EQ(scenes.Find("Game")->Services().Get<int>("level"), 7);

    scenes.LoadOnTop("Menu");
    scenes.Unload("Menu");
    // A name nobody registered fails its own task, while the requests before it are carried out.
    const Task<> missing = scenes.LoadOnTop("Mneu");
    scenes.RunRequests();
    EXPECT_EQ(missing.Status(), TaskStatus::Failed);
    EXPECT_EQ(scenes.All().size(), 1u);

    // Loading the same scene anew ends the old one, its objects before its services, so that an
    // OnDestroy can still use a service.
    scenes.LoadAlone("Game");
    scenes.RunRequests();
    EXPECT_EQ(std::exchange(Told, {}),
              (std::vector<std::string>{"service seen by the menu", "player ends", "service ends"}));
}
