#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScrollArea.h"
#include "look/Build.h"
#include "menus/credits/Credits.h"
#include "menus/credits/CreditsList.h"

#include <gtest/gtest.h>

struct CreditsScreen : testing::Test {
    CreditsScreen()
    {
        Canvas = &Game.Scenes
                      .Open("Menu",
                            [](Scene& scene) {
                                scene.Services().Bind<ModalUI>();
                                AddScreenCanvas(scene, "Canvas");
                            })
                      .Roots()
                      .front();
        Game.DrawsFrames = false;
    }
    Credits* Open() { return Canvas->get()->Services().Instantiate<Credits>(CreditsTemplate(), Canvas->get()); }

    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};
    const std::unique_ptr<SceneObject>* Canvas = nullptr;
};

TEST_F(CreditsScreen, ScrollsToItsEndWhileSomebodyLooks)
{
    Credits& credits = *Open();
    Player.Wait(1.5);
    EXPECT_EQ(credits.Scroll->Position().Y, 1) << "it waits for a moment";
    Player.Wait(4);
    SavePicture(Game, "credits");
    const float position = credits.Scroll->Position().Y;
    EXPECT_LT(position, 1);
    Game.Screen.OnFocus.Publish(false);
    Player.Wait(1);
    EXPECT_EQ(credits.Scroll->Position().Y, position);
    Game.Screen.OnFocus.Publish(true);
    Player.Wait(90);
    EXPECT_EQ(credits.Scroll->Position().Y, 0);
}

TEST_F(CreditsScreen, IsThereOnlyOnce)
{
    Open();
    Open();
    Player.Wait();
    EXPECT_EQ(Canvas->get()->Children().size(), 1u);
    Player.Press("Credits/Back");
    EXPECT_TRUE(Canvas->get()->Children().empty());
    EXPECT_NE(Open(), nullptr) << "and again";
}
