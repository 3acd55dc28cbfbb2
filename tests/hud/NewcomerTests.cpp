#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "shell/Journey.h"

namespace
{
// Plays the first levels without knowing anything: follows the hand that the game shows, and takes the first card of
// the kind that it speaks of.
struct Newcomer : Journey {
    Newcomer(int width, int height, const std::string& name) : Journey(width, height, "newcomer_" + name) {}

    bool IsOver() { return Arena().Get<IReadOnlyArenaObservables>().IsGameOver().Value(); }
    bool IsMenuOpen() { return Arena().Get<ReactiveProperty<bool>>("menu_raised").Value(); }

    void Follow()
    {
        const auto& reminder = *Player.Find("Battle/Reminder").Get<ArenaUIReminder>();
        const std::optional<Vector2> target = reminder.Target();
        if (!target)
            return;
        const std::string words = Player.TextOf("Reminder/Plate/Words");
        if (Told.empty() || Told.back() != words) {
            Told.push_back(words);
            std::printf("  %s\n", words.c_str());
            SavePicture(Game, Pictures + "_" + std::to_string(100 + Told.size()));
        }
        if (const auto start = reminder.DragStart())
            Player.Drag(*start, *target);
        else
            Player.Press(*target);
        Player.Wait(0.3);
        if (IsMenuOpen())
            TakeTheFirstCard(words.starts_with("Build a defense tower") ? "bldg_" : "");
    }
    void TakeTheFirstCard(const std::string& kind)
    {
        for (const Button* card : Player.Find("Menu/Options").GetAllBelow<Button>())
            if (card->IsInteractable() && card->Object().Name.starts_with(kind)) {
                Player.Press(PixelArea(card->Rect()).Center());
                break;
            }
        Player.Wait(0.3);
        if (IsMenuOpen())
            Player.Press(Vector2{Game.Screen.Size().X / 2, 8});
    }

    void Play(const std::string& levelId)
    {
        WaitForBattle(levelId);
        const auto& clock = Arena().Get<IReadOnlyArenaGameTimer>();
        while (!IsOver() && clock.ElapsedSecondsFloat() < MostSeconds) {
            Player.Wait(2);
            if (!IsOver())
                Follow();
        }
        std::printf("%s: %.0f seconds\n", levelId.c_str(), clock.ElapsedSecondsFloat());
        WaitFor("GameOver/Ribbon");
        EXPECT_EQ(Player.TextOf("GameOver/Ribbon"), "Victory!") << levelId;
        See(levelId, "Buttons/OK");
        TakeTheLoot();
    }
    void TakeNewSlugAlong()
    {
        Press("Buttons/Loadout");
        while (Player.TextOf("Chosen/Next") == "Equip")
            Press("Chosen/Next");
        Press("Chosen/Next");
    }

    static constexpr float MostSeconds = 480;
    std::vector<std::string> Told;
};
} // namespace

TEST(Newcomer, WinsTheFirstLevelsByDoingWhatTheGameShows)
{
    Newcomer newcomer(844, 390, "phone");
    const Task<> start = newcomer.Shell.Start();
    newcomer.Press("Okay");
    newcomer.Play("level_chapter1_stage1");
    newcomer.TakeNewSlugAlong();
    newcomer.Press("Stage2/Card/Play");
    newcomer.Play("level_chapter1_stage2");
    newcomer.TakeNewSlugAlong();
    newcomer.Press("Stage3/Card/Play");
    newcomer.Play("level_chapter1_stage3");
}
