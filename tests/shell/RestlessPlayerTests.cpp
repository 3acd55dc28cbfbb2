#include "base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "profile/LocalProfile.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

#include <random>
#include <regex>

namespace
{
// Presses whatever there is, what it has pressed least first and often twice, and Escape in between.
class RestlessPlayer
{
public:
    RestlessPlayer(TestGame& game, unsigned seed) : _game(game), _dice(seed) {}

    void DoSomething()
    {
        const int choice = Roll(12);
        std::vector<Button*> buttons = Buttons();
        if (choice == 0)
            _game.Player.Press(Key::Escape);
        else if (choice == 1)
            _game.Player.Drag(Anywhere(), Anywhere());
        else if (choice == 2)
            _game.Play(10);
        else if (choice == 3 && IsFighting())
            FellANexus();
        else if (!buttons.empty())
            Press(LeastPressed(buttons));
        _game.Player.Wait(0.05 * Roll(20));
    }

private:
    int Roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(_dice); }
    Vector2 Anywhere() { return {float(Roll(1280)), float(Roll(720))}; }
    bool IsFighting() const
    {
        return _game.Engine.Scenes.Find("SceneArena") && _game.Get<ArenaController>().HasStarted();
    }
    void FellANexus()
    {
        if (QvSim::Nexus* nexus = _game.World().Querier->Bases.TryGetNexus(QvSim::TeamNumber(1 + Roll(2))))
            nexus->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    }
    std::vector<Button*> Buttons() const
    {
        std::vector<Button*> buttons;
        for (const auto& scene : _game.Engine.Scenes.All())
            for (const auto& root : scene->Roots())
                std::ranges::copy(root->GetAllBelow<Button>(), std::back_inserter(buttons));
        return buttons;
    }
    const Button& LeastPressed(std::vector<Button*>& buttons)
    {
        std::ranges::shuffle(buttons, _dice);
        const auto times = [this](const Button* button) -> int& { return _pressed[button->Object().Path()]; };
        const Button* least = *std::ranges::min_element(buttons, {}, times);
        ++times(least);
        return *least;
    }
    void Press(const Button& button)
    {
        const SceneObject& object = button.Object();
        const Vector2 place = object.ToWorld().Point(Vector3(object.Rect()->Area().Center())).Flat();
        for (int times = Roll(4) == 0 ? 2 : 1; times > 0; --times)
            _game.Player.PressAtOnce(place);
    }

    TestGame& _game;
    std::mt19937 _dice;
    std::map<std::string, int> _pressed;
};
} // namespace

TEST(RestlessPlayer, NeverGetsStuckAndReadsNoIds)
{
    TestGame game;
    game.Get<LocalProfile>().SetPlayerLevel(5); // the player's Gorvald asks for it
    RestlessPlayer player(game, 7);
    const std::regex id("[a-z]_[a-z]");
    std::set<std::string> scenes;
    const std::uint64_t before = Log::Position();
    for (int i = 0; i < 700; ++i) {
        player.DoSomething();
        for (const auto& scene : game.Engine.Scenes.All()) {
            scenes.insert(scene->Name);
            for (const auto& root : scene->Roots())
                for (const Text* text : root->GetAllBelow<Text>())
                    EXPECT_FALSE(std::regex_search(text->Get(), id)) << text->Object().Path() << ": " << text->Get();
        }
    }
    EXPECT_TRUE(scenes.contains("SceneMenu")) << "the way home was found";
    for (const Log::Line& line : Log::Since(before))
        EXPECT_TRUE(line.Level < Log::Level::Error || line.Text.find("online services") != std::string::npos)
            << line.Text;
}
