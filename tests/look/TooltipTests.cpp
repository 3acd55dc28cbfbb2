#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/tooltips/ModalTooltipFactory.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"

#include <gtest/gtest.h>
#include <set>

namespace
{
struct Tooltips : testing::Test {
    Engine Game{TestOptions(1280, 720)};
    ScriptedPlayer Player{Game};
    std::set<std::string> NoShow;
    ModalTooltipFactory* Factory = nullptr;

    void SetUp() override
    {
        Game.Templates.Add("Tooltips/gems", UITooltipTemplate("Gems", "Gems come from chests, and are never lost."));
        Game.Scenes.Open("Tooltips", [this](Scene& scene) {
            SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
            scene.Services().Bind<ModalUI>();
            scene.Services().Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
            scene.Services().Bind<TooltipMemory>().Value(
                TooltipMemory{[this](const std::string& id) { return !NoShow.contains(id); },
                              [this](const std::string& id) { NoShow.insert(id); }});
            Factory = &canvas.Add<ModalTooltipFactory>();
        });
        Player.Wait();
    }
};
} // namespace

TEST_F(Tooltips, ComeAgainUntilThePlayerHasHadEnough)
{
    struct Case {
        UITooltip::Config Config;
        const char* Press;
        bool ComesAgain;
    };
    for (const Case& c : {Case{{"gems"}, "Tooltip/Window/Buttons/Dismiss", true},
                          Case{{"gems", true, false}, "Tooltip/Window/Buttons/Dismiss", false},
                          Case{{"gems"}, "Tooltip/Window/Buttons/DontShowAgain", false}}) {
        NoShow.clear();
        ASSERT_TRUE(Factory->TryShow(c.Config));
        Player.Wait();
        EXPECT_EQ(Player.Find("DontShowAgain").IsActive(), c.Config.DisplayDontShowAgainButton);
        Player.Press(Vector2{5, 5});
        ASSERT_TRUE(Player.TryFind("Tooltip")) << "a tap beside it does nothing";
        Player.Press(c.Press);
        EXPECT_FALSE(Player.TryFind("Tooltip"));
        EXPECT_EQ(!NoShow.contains("gems"), c.ComesAgain);
    }
    EXPECT_FALSE(Factory->TryShow({"gems"}));
    EXPECT_FALSE(Factory->TryShow({"nobody wrote this one"}));
    EXPECT_FALSE(Player.TryFind("Overlay"));
}
