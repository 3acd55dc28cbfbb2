#include "hud/HudGame.h"

#include <SDL_video.h>

TEST_F(HudGame, APausedBattleStandsStillAndLetsTheDisplaySleep)
{
    const auto picturesInASecond = [this] {
        const int before = Engine.Graphics.ShownFrames();
        for (int frame = 0; frame < 60; ++frame)
            Engine.Step();
        return Engine.Graphics.ShownFrames() - before;
    };
    Engine.DrawsFrames = true;
    EXPECT_GT(picturesInASecond(), 30);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());

    Player.Press("Battle/Pause");
    Player.Wait(1); // its window comes in
    EXPECT_EQ(picturesInASecond(), 0);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());

    Player.Press(Key::Escape);
    EXPECT_GT(picturesInASecond(), 30);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());

    Player.Press("Battle/Pause");
    PressTwice("PauseMenu/Forfeit");
    Play();
    EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "it is over";
    EXPECT_EQ(Engine.Clock.TimeScale, 1);
}
