/*
 * Taps that follow each other quickly must not set off more than one step, in the menus at home or
 * in a battle, while calm taps must still count. HastyPlayer does the tapping by position, so
 * whatever has come to lie under the finger takes the tap. Its reports are the paths of buttons
 * that were hit, where an empty text means that nothing more happened, or the time until something
 * happened. InBattle starts a level with a prepared team for the tests that need towers, the pause
 * menu or the end of a battle. Most rules are tried in several rhythms, as the pace decides
 * whether a tap counts.
 */
#include "cards/loot/UILootPanel.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/ui/Button.h"
#include "hub/HubGame.h"
#include "hud/HudGame.h"
#include "hud/ending/ArenaUIWindowGameOver.h"
#include "items/generation/ItemDefGenerator.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "look/windows/UIDismissableFullscreenOverlay.h"
#include "schema/profile_forms.h"
#include "sim/entities/DefenseTower.h"
#include "ways/CampaignBattle.h"

#include <regex>

namespace
{
// Taps on, as players of phones do, and tells what he has hit.
class HastyPlayer
{
public:
    explicit HastyPlayer(TestGame& game) : _game(game) {}

    // One of each kind that can be pressed now: a list has many that are alike.
    std::vector<std::string> KindsOfButtons() const
    {
        std::set<std::string> kinds;
        std::vector<std::string> paths;
        for (const Button* button : Buttons()) {
            const std::string path = button->Object().Path();
            // Digits become #, so Team/Slugs1 and Team/Slugs2 are both Team/Slugs# and only the
            // first one found is kept. CanBePressed is asked before the insert, so that a covered
            // button doesn't use up its kind.
            if (CanBePressed(*button) && kinds.insert(std::regex_replace(path, std::regex("[0-9]+"), "#")).second)
                paths.push_back(path);
        }
        return paths;
    }

    // Three quick taps. What lies there still may take the last one.
    std::string TapThrice(const std::string& path)
    {
        const auto buttons = Buttons();
        const auto found =
            std::ranges::find(buttons, path, [](const Button* button) { return button->Object().Path(); });
        // The text for a missing button isn't empty, so a test that expects an empty one fails
        // here too.
        if (found == buttons.end())
            return "it is gone";
        const Vector2 place = MiddleOf(**found);
        // The place and the button are settled before the first tap. The later two go to the same
        // spot, and pressing this same button again isn't reported, so a test that cares must
        // count the effect itself.
        const Handle<Button> pressed = **found;
        _game.Player.PressAtOnce(place);
        std::string hit;
        for (int i = 0; i < 2; ++i) {
            _game.Player.Wait(0.2);
            hit += TapOnce(place, pressed);
        }
        return hit;
    }

    // Taps on in one rhythm, and doesn't look.
    std::string TapOn(Vector2 place, double rhythm, double seconds)
    {
        std::string hit;
        // Any time above zero gives at least one tap: 2.5 seconds in a rhythm of 0.2 are 13 taps,
        // 0.1 seconds are a single one. The wait is shorter by the two sixtieths of a second that
        // the tap itself is reckoned to take.
        for (; seconds > 0; seconds -= rhythm) {
            hit += TapOnce(place);
            _game.Player.Wait(rhythm - 2.0 / 60);
        }
        return hit;
    }

    // How long it takes him until that happens. His finger stays for a tenth of a second, as most do.
    double TapUntil(const std::function<bool()>& happens, Vector2 place, double rhythm)
    {
        constexpr double touch = 0.1, longest = 6;
        const double start = _game.Engine.Clock.RealTime();
        const auto passed = [&] { return _game.Engine.Clock.RealTime() - start; };
        // This is asked only between taps, so the result grows by whole rhythms and is about zero
        // if the thing has happened already. A result of 6 or more can mean that he gave up.
        while (!happens() && passed() < longest) {
            _game.Player.PutDown(0, place);
            _game.Player.Wait(touch - 1.0 / 60);
            _game.Player.Lift(0);
            // The rhythm has to be above about 0.117, or this wait would be negative; 0.12 leaves
            // some 0.003 seconds.
            _game.Player.Wait(rhythm - touch - 1.0 / 60);
        }
        return passed();
    }

private:
    // Listens to every button but the known one during a single press. The buttons are collected
    // before it, so those that the press itself brings up aren't heard.
    std::string TapOnce(Vector2 place, const Handle<Button>& known = {})
    {
        std::string hit;
        std::vector<Disposable> listeners;
        for (Button* button : Buttons())
            if (button != known.Get())
                listeners.push_back(
                    button->OnPress.Subscribe([&hit, name = button->Object().Path()] { hit += name + " "; }));
        _game.Player.PressAtOnce(place);
        // The listeners write into a local variable, so they have to be gone before this returns.
        for (Disposable& listener : listeners)
            listener.Dispose();
        return hit;
    }
    // Whether a button can be seen or pressed isn't asked here; KindsOfButtons sorts that out with
    // CanBePressed.
    std::vector<Button*> Buttons() const
    {
        std::vector<Button*> buttons;
        for (const auto& scene : _game.Engine.Scenes.All())
            for (const auto& root : scene->Roots())
                std::ranges::copy(root->GetAllBelow<Button>(), std::back_inserter(buttons));
        return buttons;
    }
    static Vector2 MiddleOf(const Button& button)
    {
        return button.Object().ToWorld().Point(Vector3(button.Object().Rect()->Area().Center())).Flat();
    }
    bool CanBePressed(const Button& button) const
    {
        // What lies on top at the middle must be the button or something inside it. A button whose
        // middle is covered by another window is left out.
        const auto hit = _game.Engine.Canvases.Find(MiddleOf(button));
        return button.IsInteractable() && hit && hit->Object->IsWithin(button.Object());
    }

    TestGame& _game;
};

// With a full team, a tower's menus have many cards.
struct InBattle : HudGame {
    // The order counts: the items must be in the inventory before the team is put together from
    // it, and the team must be saved before the level starts.
    InBattle()
    {
        Container& menu = Engine.Scenes.Find("SceneGame")->Services();
        const auto& library = menu.Get<Data::QvDataLibrary>();
        auto& profile = menu.Get<ProfileInterface>();
        auto& owned = menu.Get<ILocalProfile>().Inventory;
        for (const char* slug : {"slug_sparkplug", "slug_needler"})
            profile.DebugGiveItem(ItemDefGenerator(library).GenerateSpecificItem(
                Data::ItemCategoryType::Unit, Data::ItemRarityType::Normal, 1, slug));
        PlayerItemLoadout team;
        team.Gorvald = owned.AllGorvalds()[0];
        for (const auto& slug : owned.AllSlugs())
            team.Slugs.TryAdd(slug);
        profile.SaveLoadout(0, team).Forget();
        PlayCampaignLevel("level_chapter1_stage1", menu).Forget();
        Player.Wait(0.1);
        WaitForBattle();
        Play(3);
    }

    const QvSim::TowerSlot& FreeSlot() // one that was built on is cleared
    {
        const QvSim::TowerSlot& slot = SlotCalled("slot_home_2");
        // A slot refers to either kind of tower, so both are tried. The battle then runs on a
        // little before the caller taps the slot.
        if (QvSim::UnitTower* tower = World().Get<QvSim::UnitTower>(slot.SlugTowerRef))
            tower->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
        if (QvSim::DefenseTower* tower = World().Get<QvSim::DefenseTower>(slot.DefenseTowerRef))
            tower->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
        Play();
        return slot;
    }
};
} // namespace

TEST(QuickTaps, AreOneStepInEveryMenu)
{
    HubGame game;
    HastyPlayer player(game);
    game.Operations().DebugGiveCurrency(50000);
    for (const char* stage : {"level_chapter1_stage1", "level_chapter1_stage2", "level_chapter1_stage3"})
        game.Tell(stage);
    struct Place {
        const char* Name;
        std::vector<std::string> Way; // what is pressed to come there from home
    };
    const std::vector<Place> places = {
        {"home", {}},
        {"an island's postcard", {"Labels/islet_interlands"}},
        {"its stages", {"Labels/islet_interlands", "Play Solo"}},
        {"the loadout", {"Buttons/Loadout"}},
        {"the world", {"Tabs/World"}},
        {"the team before a fight", {"Tabs/World", "Doors/Content/zone_mossy_hall"}},
        {"the items", {"Tabs/Items"}},
        {"the list of items", {"Tabs/Items", "Chosen/List"}},
        {"the crafting", {"Tabs/Craft"}},
        {"the shop", {"Buttons/Shop"}},
        {"a purchase", {"Buttons/Shop", "Surprises/Offer/Buy"}},
        {"the options", {"TopRow/Options"}},
        {"the party", {"Tabs/Party"}},
        {"a place in the team", {"Buttons/Loadout", "Team/Slugs1"}},
        {"a slug to craft with", {"Tabs/Craft", "Used/Primary"}},
        {"what a new slug asks", {"Next/Play"}},
    };
    for (const auto& [name, way] : places) {
        // Starts from home each time, since the button tried before may have led elsewhere. Half a
        // second between presses is calm by the measure of the other tests, where 0.4 is enough.
        const auto goThere = [&game, &way] {
            game.ComeHome();
            for (const std::string& step : way) {
                game.Player.Press(step);
                game.Player.Wait(0.5);
            }
        };
        goThere();
        // The buttons are listed on a first visit, and then each is tried on a visit of its own.
        for (const std::string& button : player.KindsOfButtons()) {
            goThere();
            EXPECT_EQ(player.TapThrice(button), "") << "after " << button << ", in " << name;
            game.Player.Wait(0.5);
        }
    }
}

TEST_F(InBattle, QuickTapsAreOneOrder)
{
    BuildSlugTower();
    // Plenty of energy, so that a second order wouldn't be refused merely for lack of it.
    GiveEnergy(1000);
    for (const char* option : {"Options/Upgrade", "Options/Change"}) {
        Tap(Slot());
        EXPECT_EQ(HastyPlayer(*this).TapThrice(Player.Find(option).Path()), "") << "after " << option;
        Play();
        Player.Press({5, 200}); // beside the menu
        Play();
    }
    ASSERT_TRUE(SlugTower());
    // TapThrice says nothing of repeated presses on the same button, so this count is what shows
    // that three taps on Upgrade gave one level.
    EXPECT_EQ(SlugTower()->Upgrades.NumLevelsUpgraded, 1);
}

TEST_F(InBattle, WhoTapsOnGetsUpgradesButNoOtherTower)
{
    BuildSlugTower();
    GiveEnergy(1000);
    HastyPlayer player(*this);
    // Kept as a text of its own, because the tower is looked up anew after the taps and might be
    // another one by then.
    const std::string kind = SlugTower()->ResId();
    Tap(Slot());
    // The place is looked up once, so all 13 taps land on the same spot even if the menu changes
    // beneath them. Several upgrades are welcome here, but taps on Change mustn't run on into
    // choosing a tower.
    player.TapOn(Player.PlaceOf("Options/Upgrade"), 0.2, 2.5);
    EXPECT_GE(SlugTower()->Upgrades.NumLevelsUpgraded, 2);
    player.TapOn(Player.PlaceOf("Options/Change"), 0.2, 2.5);
    ASSERT_TRUE(SlugTower());
    EXPECT_EQ(SlugTower()->ResId(), kind);
}

// What asks a second time is pressed in vain, and all else does one thing.
TEST_F(InBattle, QuickTapsAreOneStepInEveryWindow)
{
    BuildSlugTower();
    GiveEnergy(1000);
    const std::pair<const char*, std::function<void()>> places[] = {
        {"the field", [] {}},
        {"a free slot", [this] { Tap(FreeSlot()); }},
        {"a tower", [this] { Tap(Slot()); }},
        {"the pause", [this] { Player.Press("Battle/Pause"); }},
        {"the help", [this] { Player.Press("Battle/Pause"), Play(), Player.Press("Settings/Help"); }},
    };
    HastyPlayer player(*this);
    for (const auto& [name, open] : places) {
        // Whatever the last button opened is closed first, a tower's menu before the pause menu.
        // Each loop repeats until the game itself reports that nothing of its kind is open.
        const auto goThere = [&] {
            while (IsMenuOpen())
                Player.Press({5, 200}), Play();
            while (Get<ArenaObservables>().IsPauseMenuRaised().Value())
                Player.Press(Key::Escape), Play();
            open();
            Play(0.5);
        };
        goThere();
        for (const std::string& button : player.KindsOfButtons()) {
            goThere();
            EXPECT_EQ(player.TapThrice(button), "") << "after " << button << ", in " << name;
            Play(0.5);
            // Stops the whole test, as none of the places can be reached once the battle is over.
            ASSERT_FALSE(Get<ArenaObservables>().IsGameOver().Value()) << "after " << button;
        }
    }
}

TEST_F(InBattle, WhatCannotBeUndoneIsNeverDoneInAHurry)
{
    BuildSlugTower();
    HastyPlayer player(*this);
    // In 2.5 seconds these rhythms make between 21 taps and 6, and none of them may sell or
    // forfeit. The next round needs both the tower and the running battle, so a failure ends the
    // test.
    for (const double rhythm : {0.12, 0.2, 0.3, 0.45}) {
        Tap(Slot());
        player.TapOn(Player.PlaceOf("Options/Sell"), rhythm, 2.5);
        ASSERT_TRUE(SlugTower()) << rhythm;
        Player.Press({5, 200}); // beside the menu
        Play(0.5);
        Player.Press("Battle/Pause");
        Play(0.5);
        player.TapOn(Player.PlaceOf("PauseMenu/Forfeit"), rhythm, 2.5);
        ASSERT_FALSE(Get<ArenaObservables>().IsGameOver().Value()) << rhythm;
        Player.Press("PauseMenu/Continue");
        Play(0.5);
    }
    Tap(Slot());
    // Proves that selling works when it is meant; without this, a dead button would pass the loop
    // above.
    PressTwice("Options/Sell");
    EXPECT_FALSE(SlugTower());
}

// He has had the time to read it.
TEST_F(InBattle, WhoTapsOnAtTheQuestionLosesAfterAll)
{
    HastyPlayer player(*this);
    for (const double rhythm : {0.2, 0.3, 0.4, 0.5}) {
        Player.Press("Battle/Pause");
        Play(0.5);
        const auto isOver = [this] { return Get<ArenaObservables>().IsGameOver().Value(); };
        // TapUntil gives up after 6 seconds, so a battle that never ends misses this limit as
        // well. In the test before, 2.5 seconds of tapping at 0.2 or 0.3 must not be enough.
        EXPECT_LT(player.TapUntil(isOver, Player.PlaceOf("PauseMenu/Forfeit"), rhythm), 4) << rhythm;
        // The battle is lost, so the next rhythm gets a new one, started in the same way as in the
        // constructor of InBattle.
        PlayCampaignLevel("level_chapter1_stage1", Engine.Scenes.Find("SceneGame")->Services()).Forget();
        Player.Wait(0.1);
        WaitForBattle();
        Play(3);
    }
}

TEST_F(InBattle, CalmPressesBehindChangeCount)
{
    BuildSlugTower();
    for (const double rhythm : {0.4, 0.45, 0.5}) {
        GiveEnergy(1000);
        // The last round ordered another tower, which has to be complete before the next change is
        // asked for.
        PlayUntil([this] { return SlugTower() && SlugTower()->ConstructionOperation.IsComplete; }, 20);
        Tap(Slot());
        Play(1);
        // A needler is to become a sparkplug and any other tower a needler, so each round orders a
        // real change.
        const std::string kind = SlugTower()->ResId() == "slug_needler" ? "slug_sparkplug" : "slug_needler";
        const auto areOffered = [&] {
            const SceneObject* card = Player.TryFind("Options/" + kind);
            return card && card->IsActive();
        };
        // An empty slot counts as well, as the old tower may be gone before the new one stands.
        const auto isOrdered = [&] { return !SlugTower() || SlugTower()->ResId() == kind; };
        HastyPlayer player(*this);
        // Time grows by whole taps, so less than two rhythms means that the first tap on Change
        // was enough. For the card, 1 second leaves room for two taps at 0.4 but only one at 0.5.
        EXPECT_LT(player.TapUntil(areOffered, Player.PlaceOf("Options/Change"), rhythm), 2 * rhythm);
        EXPECT_LT(player.TapUntil(isOrdered, Player.PlaceOf("Options/" + kind), rhythm), 1) << rhythm;
    }
}

// A notice, or the end of a battle: whoever is tapping at that moment sees it, and closes it when he means to.
TEST_F(InBattle, WhatComesUnaskedIsSeen)
{
    auto& overlays = Get<DismissableOverlayManager>();
    const auto tell = [&] { AddSimpleUIErrorModal(overlays.Object()).Show("Oh no!", "Your saved game is damaged."); };
    const auto end = [&](LocalGameOverReasonType reason) { ShowGameOverWindow(Arena(), {{reason}, 60}, {}); };
    struct Case {
        const char* Window;
        const char* Button;
        std::function<void()> Show;
    };
    const Case cases[] = {{"Message", "Message/Close", tell},
                          {"GameOver", "Buttons/OK", [&] { end(LocalGameOverReasonType::Victory); }},
                          {"GameOver", "Buttons/Retry", [&] { end(LocalGameOverReasonType::Loss); }}};
    HastyPlayer player(*this);
    for (const Case& c : cases)
        for (const double rhythm : {0.12, 0.2, 0.3, 0.45}) {
            const Vector2 beside{8, 200};
            // He must already be tapping when the window appears, or his first tap on it would
            // pass for a calm one.
            player.TapOn(beside, rhythm, 0.5);
            c.Show();
            // Escape comes at once after the window and mustn't close it either.
            Player.Press(Key::Escape);
            EXPECT_EQ(player.TapOn(Player.PlaceOf(c.Button), rhythm, 0.6), "") << c.Button << " every " << rhythm;
            ASSERT_TRUE(Player.Find(c.Window).IsActive()) << c.Button << " every " << rhythm;
            Player.Wait(0.6);
            // 0.1 seconds is less than any of the rhythms, so this is one tap, and even after the
            // pause it mustn't close the window.
            player.TapOn(beside, rhythm, 0.1);
            ASSERT_TRUE(Player.Find(c.Window).IsActive()) << "a tap beside it";
            // Closed by code, so that the next round doesn't depend on the window's own buttons.
            Player.Find(c.Window).GetAbove<UIDismissableFullscreenOverlay>()->Dismiss();
            Player.Wait(0.5);
        }
    // After a second of quiet he no longer counts as tapping on, so one press on the button has to
    // be enough.
    Player.Wait(1);
    tell();
    Player.Wait(0.4); // whoever was only watching has seen it by now
    Player.PressAtOnce(Player.PlaceOf("Message/Close"));
    EXPECT_FALSE(Player.Find("Message").IsActive());
}

TEST(QuickTaps, ThroughAStoryAtHomeEndAtHome)
{
    HubGame game;
    HastyPlayer player(game);
    for (const double rhythm : {0.12, 0.2, 0.3, 0.45, 0.7}) {
        const Task<> story = game.Menu().Get<IStoryNodePlayer>().PlayStoryNode("level_3");
        game.Player.Wait(0.5);
        const Vector2 next = game.Player.PlaceOf("Plate/Next");
        // Half a rhythm makes TapOn tap exactly once, so the end of the story is noticed after
        // each tap.
        while (!story.HasEnded())
            player.TapOn(next, rhythm, rhythm / 2);
        // The tap that ended the story has used up one rhythm, so he goes on until about 0.9
        // seconds after it. At 0.2 that is four more taps, none of which may hit a button.
        EXPECT_EQ(player.TapOn(next, rhythm, 0.9 - rhythm), "") << rhythm;
        game.Player.Wait(1.1);
    }
    // After a pause a single tap does count, so the silence in the loop didn't come from a dead
    // button.
    EXPECT_NE(player.TapOn(game.Player.PlaceOf("Next/Play"), 0.2, 0.1), "") << "it leads on again";
}

// From one battle home, and not into the next one. Calm taps count.
TEST(QuickTaps, ThroughTheLoadingScreenEndAtHome)
{
    HubGame game;
    HastyPlayer player(game);
    // Looked up before any loading starts, so that he can tap where the button is going to be.
    const Vector2 play = game.Player.PlaceOf("Next/Play");
    for (const double rhythm : {0.12, 0.2, 0.33, 0.4, 0.5}) {
        const Task<> coming =
            game.Engine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>().LoadHomeMenu(MainMenuTab::Cavern);
        player.TapUntil([&coming] { return coming.HasEnded(); }, play, rhythm);
        bool isPressed = false;
        // Looked up again, as the loaded menu may have a new button. Only presses after the
        // loading are noted.
        game.Player.Find("Next/Play").Get<Button>()->OnPress.Subscribe([&isPressed] { isPressed = true; });
        const double seconds = player.TapUntil([&isPressed] { return isPressed; }, play, rhythm);
        // This holds both ways: at 0.4 and 0.5 the press has to count within 1.3 seconds, and at
        // 0.12, 0.2 and 0.33 it mustn't.
        EXPECT_EQ(seconds < 1.3, rhythm >= 0.4) << rhythm << " after " << seconds;
        game.Player.Wait(3); // until he is where that led
    }
}

// Who taps on sees it for a second, and who doesn't closes it as soon as all is there.
TEST(QuickTaps, CloseAPrizeThatWasSeen)
{
    HubGame game;
    HastyPlayer player(game);
    const Profile::XResponseT received{.CurrencyBasicReceived = {{{.Amount = 10}}}};
    for (const double rhythm : {0.2, 0.33, 0.4, 0.5}) {
        const Vector2 beside{1100, 300};
        player.TapOn(beside, rhythm, 1);
        ShowLootWindow(game.Menu().Get<DismissableOverlayManager>().Object(), received);
        const double seconds = player.TapUntil([&game] { return !game.Player.TryFind("Loot/Panel"); }, beside, rhythm);
        // Again both ways: calm taps close it within 1.6 seconds and quick ones don't. The limit
        // below sees to it that quick ones don't keep it open for long either.
        EXPECT_EQ(seconds < 1.6, rhythm >= 0.4) << rhythm << " after " << seconds;
        EXPECT_LT(seconds, 2.5);
    }
}
