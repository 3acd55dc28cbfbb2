/*
 * Plays the game at random, with seeded dice, to show that no order of presses leaves it stuck or
 * logs an error. RestlessPlayer makes one choice per call of DoSomething, based on the hints,
 * buttons and cards then on the screen, and lets game time pass afterwards. How often each button
 * was pressed and which ones were there before carry over from turn to turn and steer it to what
 * is new. The tests run it in a loop, add a rule of their own about the nexuses, and compare the
 * log from a position noted after the game had started. The last test taps without dice, in pauses
 * worked out from the tap number.
 */
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "data/TestDice.h"
#include "engine/ui/Text.h"
#include "hud/HudGame.h"
#include "hud/buttons/DragOutButton.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "shell/Journey.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <random>
#include <regex>

namespace
{
// Somebody who has never played, and tries everything: presses whatever button there is, what he has pressed least
// first and often twice, taps all that stands on the field, taps cards and drags them onto it, and Escape in between.
class RestlessPlayer : public Journey
{
public:
    // The seed feeds _dice alone, which all choices below draw from, so a failure is looked for
    // again with the same seed and screen size.
    RestlessPlayer(Vector2 size, unsigned seed) : Journey(int(size.X), int(size.Y), "restless"), _dice(seed)
    {
        Shell.Start().Forget();
        Press("Okay");
        WaitForBattle("level_chapter1_stage1");
    }

    // The scene is looked up first, so the controller is asked for only while there is a battle.
    // The three methods below have no such check: call them only after this one has returned true.
    bool IsFighting() { return Game.Scenes.Find("SceneArena") && Arena().Get<ArenaController>().HasStarted(); }
    float SecondsOfBattle() { return Arena().Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat(); }
    QvSim::TeamNumber Team() { return Arena().Get<ArenaTeamManager>().LocalPlayerTeam()->TeamNumber; }
    const QvSim::BaseQuerier& Bases() { return Arena().Get<QvSim::SimWorld>().Querier->Bases; }

    void DoSomething()
    {
        const std::vector<Button*> buttons = All<Button>();
        const bool knowsAll = std::ranges::all_of(buttons, [this](const Button* button) { return IsKnown(*button); });
        // With a hint on the screen, half of the turns follow it: a quarter tap the place it shows
        // and a quarter tap a card. The other half go on to the branches below as if there were no
        // hint.
        if (const auto shown = ShownPlace(); shown && Roll(2) == 0) {
            Roll(2) == 0 ? Tap(*shown) : TapACard();
        } else if (!knowsAll && IsFighting() && Roll(4) > 0) { // a menu closes soon
            // Taken in three of four turns when a button has turned up that _known lacks. _known
            // stays as it is here, so the new button goes on counting as new until the last branch
            // runs.
            PressOneOf(buttons);
        } else {
            // Taken before the action, so whatever button the action brings up is unknown in the
            // next turn. It also means that a PressOneOf further down finds all its buttons known
            // and goes by the number of presses alone.
            _known.clear();
            for (const Button* button : buttons)
                _known.insert(button->Object().Path());
            // In a battle 0 is Escape, 1 a blind drag, 2 waiting for a hint for up to 400 * 0.05 =
            // 20 seconds, 3 a button, 4 to 7 a tap on the field, 8 and 9 a tap on a card, 10 and
            // 11 a dragged card. Outside of a battle 3 to 11 all press a button, if there is one.
            const int choice = Roll(12);
            if (choice == 0)
                Player.Press(Key::Escape);
            else if (choice == 1)
                Player.Drag(Anywhere(), Anywhere());
            else if (choice == 2)
                for (int steps = 400; steps > 0 && !ShownPlace(); --steps) // until he is told what to do
                    LetTimePass(0.05);
            else if (choice > 3 && IsFighting())
                choice > 9 ? DragACard() : choice > 7 ? TapACard() : Tap(SomethingOnTheField());
            else if (!buttons.empty())
                PressOneOf(buttons);
        }
        // Between nothing and about two seconds, so that the next action may also fall into an
        // animation or a change of scenes.
        LetTimePass(0.05 * Roll(40));
    }
    // All that is drawn, without the graphics driver, which takes most of the time.
    void LookAtIt()
    {
        // Both fill the same list, the world first and the canvases after it. Code that runs only
        // while drawing is exercised this way, and what it logs counts for ExpectNoErrors.
        DrawList& list = Game.Graphics.BeginFrame();
        Game.Painter.Draw(Game.Scenes.GetHooks(), list);
        Game.Canvases.Draw(list);
    }
    void FellANexus()
    {
        // The roll gives team 1 or 2, so either side may lose. Without a nexus for that team
        // nothing happens.
        if (QvSim::Nexus* nexus = Bases().TryGetNexus(QvSim::TeamNumber(1 + Roll(2))))
            nexus->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    }

    std::string Spared; // the button that he leaves alone

private:
    // Gives 0 to sides - 1. There must be at least one side, or the distribution has no valid
    // range.
    int Roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(_dice); }
    template <class List>
    auto& OneOf(List& list)
    {
        // The list must not be empty, as that would ask for a roll with no sides.
        return list[static_cast<std::size_t>(Roll(static_cast<int>(std::size(list))))];
    }
    void LetTimePass(double seconds)
    {
        // Cut into small equal steps, so that the game sees ordinary frames and not one long jump.
        // Zero seconds make no step.
        for (; seconds > 0; seconds -= 0.05)
            Game.Step(0.05);
    }
    Vector2 Anywhere()
    {
        const Vector2 size = Game.Screen.Size();
        return {float(Roll(int(size.X))), float(Roll(int(size.Y)))};
    }
    void Tap(Vector2 place)
    {
        // Rolls of 0 to 4 give a single tap, and 5, 6 and 7 give two, three and four.
        for (int times = std::max(1, Roll(8) - 3); times > 0; --times) {
            // Looked up anew for each tap, since the one before may have changed what lies there.
            // The hit may be a label or picture inside a button, so the button is searched for
            // upwards from it.
            const auto hit = Game.Canvases.Find(place);
            const auto* button = hit ? hit->Object->GetAbove<Button>() : nullptr;
            // Only the tap is left out for the spared button; the time below passes all the same.
            if (!button || button->Object().Name != Spared)
                Player.PressAtOnce(place);
            LetTimePass(0.05 * Roll(20));
        }
    }

    template <class Kind>
    std::vector<Kind*> All() const
    {
        // Gathered afresh at each call and not kept, because the pointers lead into scenes that a
        // later step may unload.
        std::vector<Kind*> all;
        for (const auto& scene : Game.Scenes.All())
            for (const auto& root : scene->Roots())
                std::ranges::copy(root->GetAllBelow<Kind>(), std::back_inserter(all));
        return all;
    }
    static Vector2 MiddleOf(const SceneObject& object)
    {
        // The centre is in the object's own coordinates and has to go through its transform to
        // become a place on the screen.
        return object.ToWorld().Point(Vector3(object.Rect()->Area().Center())).Flat();
    }
    bool IsKnown(const Button& button) const { return _known.contains(button.Object().Path()); }
    void PressOneOf(std::vector<Button*> buttons)
    {
        // min_element returns the first of equals, so without shuffling, ties would always go to
        // the same button. The list is a copy for this reason, and it must not be empty.
        std::ranges::shuffle(buttons, _dice);
        // A path that was never pressed is entered with 0 here.
        const auto times = [this](const Button* button) -> int& { return _pressed[button->Object().Path()]; };
        // Pairs compare by their first part, and false comes before true: a new button pressed
        // five times is chosen before a known one that was never pressed.
        const Button* chosen = *std::ranges::min_element(
            buttons, {}, [&](const Button* button) { return std::pair(IsKnown(*button), times(button)); });
        // Counted even if Tap then holds back because the button is spared. Otherwise that one
        // would stay the least pressed and be chosen again and again.
        ++times(chosen);
        Tap(MiddleOf(chosen->Object()));
    }
    // What a hint points at, or none.
    std::optional<Vector2> ShownPlace() const
    {
        // Only the first hint counts, and it may have no target itself.
        const std::vector<ArenaUIReminder*> hints = All<ArenaUIReminder>();
        return hints.empty() ? std::nullopt : hints.front()->Target();
    }
    void TapACard()
    {
        if (const std::vector<DragOutButton*> cards = All<DragOutButton>(); !cards.empty())
            Tap(MiddleOf(OneOf(cards)->Object()));
    }
    void DragACard()
    {
        // A quarter of the drags end anywhere on the screen, the others at something on the field.
        if (const std::vector<DragOutButton*> cards = All<DragOutButton>(); !cards.empty())
            Player.Drag(MiddleOf(OneOf(cards)->Object()), Roll(4) == 0 ? Anywhere() : SomethingOnTheField());
    }

    // One of a kind, however many others there are. Somewhere, when it is out of sight.
    Vector2 SomethingOnTheField()
    {
        // The dice choose a kind first and then one of it. With only 2 nexuses and 30 units there,
        // each nexus has a chance of 1 in 4 and each unit 1 in 60.
        std::vector<std::vector<FixedVector2>> kinds;
        const auto add = [&kinds](auto entities) {
            std::vector<FixedVector2> places;
            for (const auto& entity : entities)
                places.push_back(entity.Position);
            // An empty kind is left out, since OneOf cannot choose from it.
            if (!places.empty())
                kinds.push_back(std::move(places));
        };
        const QvSim::GameQuerier& field = *Arena().Get<QvSim::SimWorld>().Querier;
        // The slots of the own side form a kind of their own and are also part of the next one, so
        // they are chosen more often than the others.
        add(field.Bases.GetTowerSlots(QvSim::FactionSpecifier::AlliesOf(Team())));
        add(field.Bases.GetTowerSlots());
        add(field.Bases.GetNexuses());
        add(field.Bases.GetAllGorvalds());
        add(field.Resources.AllResourceGeysers());
        add(field.Units.GetAllUnits());
        const Camera* camera = WorldPainter::ActiveCamera(Game.Scenes.GetHooks());
        const auto seen = camera->WorldToScreen(FixUtil::ToVec3(OneOf(OneOf(kinds))));
        const Vector2 size = Game.Screen.Size();
        // The camera may give no place at all, or one beyond the edge of the screen; both become a
        // random place.
        return seen && Rectangle{0, 0, size.X, size.Y}.Contains(*seen) ? *seen : Anywhere();
    }

    const TestDice Luck;
    std::mt19937 _dice;
    // By path and not by pointer, so a button that is built again keeps its count.
    std::map<std::string, int> _pressed;
    std::set<std::string> _known; // buttons that were there before he did something
};

void ExpectNoErrors(std::uint64_t since)
{
    // A line below Error passes, and so does one that speaks of online services, whatever its
    // level.
    for (const Log::Line& line : Log::Since(since))
        EXPECT_TRUE(line.Level < Log::Level::Error || line.Text.find("online services") != std::string::npos)
            << line.Text;
}
} // namespace

TEST(RestlessPlayer, NeverGetsStuckAndReadsNoIds)
{
    RestlessPlayer player({1280, 720}, 7);
    // Finds a lower-case letter on both sides of an underscore, as in "unit_cat". Something like
    // "level_1" alone does not match.
    const std::regex id("[a-z]_[a-z]");
    std::set<std::string> scenes;
    const std::uint64_t before = Log::Position();
    for (int i = 0; i < 800; ++i) {
        player.DoSomething();
        // In turns 24, 49, 74 and so on, if there is a battle then. This brings battles to an end,
        // so that the windows and menus after them get their share of the turns.
        if (i % 25 == 24 && player.IsFighting())
            player.FellANexus();
        for (const auto& scene : player.Game.Scenes.All()) {
            scenes.insert(scene->Name);
            for (const auto& root : scene->Roots())
                for (const Text* text : root->GetAllBelow<Text>())
                    EXPECT_FALSE(std::regex_search(text->Get(), id)) << text->Object().Path() << ": " << text->Get();
        }
    }
    EXPECT_TRUE(scenes.contains("SceneMenu")) << "the way home was found";
    ExpectNoErrors(before);
}

// PLAYERS=16 lets so many play for a quarter of an hour each. Three do so for three minutes, on three screens.
static const char* const Players = std::getenv("PLAYERS");

class FirstBattle : public testing::TestWithParam<int>
{
};
INSTANTIATE_TEST_SUITE_P(Restless, FirstBattle, testing::Range(0, Players ? std::atoi(Players) : 3));

TEST_P(FirstBattle, EndsByNothingThatCanBePressed)
{
    // Players 0, 1 and 2 get one size each, and player 3 starts again with the first, but with a
    // seed of its own.
    constexpr Vector2 sizes[] = {{1280, 720}, {1024, 768}, {844, 390}};
    const float seconds = Players ? 900 : 180;
    RestlessPlayer player(sizes[GetParam() % std::size(sizes)], 100 + GetParam());
    // Giving up is the one button that may rightly end the battle, which would spoil the check
    // below.
    player.Spared = "Forfeit";
    const std::uint64_t before = Log::Position();
    // Refills every nexus at each update, so damage does not decide the battle. It is declared
    // after player and therefore ends before the player it refers to.
    const Disposable nobodyWins = player.Game.Streams.Updated.Subscribe([&player] {
        if (player.IsFighting())
            for (QvSim::Nexus& nexus : player.Bases().GetNexuses())
                nexus.Body.SetHealth(nexus.Body.MaxHealth);
    });
    // Also left when the battle ends too early, which the check after the loop reports.
    while (player.IsFighting() && player.SecondsOfBattle() < seconds) {
        player.DoSomething();
        player.LookAtIt();
    }
    EXPECT_TRUE(player.IsFighting());
    ExpectNoErrors(before);
}

// A hint waits until the one before it was read. The card that it is about may have gone by then.
TEST_F(HudGame, HintsSurviveWhoKeepsTappingTheCardOfASlug)
{
    BuildSlugTower();
    SendSlugs(*World().Players->TryGetPlayer(2), 30); // only an attack leaves nothing better to do than to train
    const_cast<QvSim::SimPlayerLoadout&>(Me().Loadout).Buildings.All.clear();
    const Disposable nobodyFalls = Engine.Streams.Updated.Subscribe([this] {
        SlugTower()->Body.SetHealth(SlugTower()->Body.MaxHealth);
        for (QvSim::Nexus& nexus : World().Querier->Bases.GetNexuses())
            nexus.Body.SetHealth(nexus.Body.MaxHealth);
    });
    for (int tap = 0; tap < 600; ++tap) {
        // Set afresh before each tap, so that spent energy and running cooldowns do not add up
        // over the 600 taps.
        Me().Energy = 30;
        for (QvSim::GorvaldAbility& ability : Me().Abilities.All)
            ability.Cooldown = QvSim::SingleTimer(100);
        Player.PressAtOnce(Player.PlaceOf("Slugs/unit_cat_infantry"));
        // The pauses run 0, 1.5, 1.4 and so on down to 0.1 seconds, then start again: all 16
        // lengths come up. The same trick below gives 0, 1.1, 1.0 and so on.
        Play(0.1 * (tap * 15 % 16)); // in every rhythm
        if (tap % 5 == 0) {
            Player.PressAtOnce({400, 380});
            Play(0.1 * (tap * 7 % 12));
        }
    }
}
