/*
 * Runs a whole engine with a scripted player who presses a link button and then confirms in the
 * window that it opens. The scene callback sets up the canvas and the services before the window
 * and the buttons are added.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"
#include "spare/look/UIExternalURLButton.h"
#include "spare/look/UISimpleURLWindow.h"

#include <gtest/gtest.h>

TEST(ExternalLink, AnInvitationOpensItsPageAndCloses)
{
    Engine game(TestOptions());
    ScriptedPlayer player(game);
    SceneObject* canvas = nullptr;
    game.Scenes.Open("Links", [&canvas](Scene& scene) {
        canvas = &scene.AddObject("Canvas");
        canvas->Add<ScreenCanvas>();
        scene.Services().Bind<ModalUI>();
        scene.Services().Bind<DismissableOverlayManager>().Instance(canvas->Add<DismissableOverlayManager>());
    });
    player.Wait();
    UISimpleURLWindow& window = AddUISimpleURLWindow(*canvas);
    // The address and the window are set in the AddWith callback, and the wait afterwards lets the
    // game run before a test looks at the button.
    const auto addButton = [&](const char* name, const char* url) {
        AddEmptyButton(*canvas, name, Plate::Green, {})
            .Object()
            .AddWith<UIExternalURLButton>([&](UIExternalURLButton& button) {
                button.Url = url;
                button.Window = &window;
            });
        player.Wait();
    };
    addButton("Nowhere", "");
    EXPECT_FALSE(player.Find("Nowhere").IsActive());
    addButton("Chat", "no address that a browser would get");
    player.Press("Chat");
    EXPECT_TRUE(window.IsActive());
    // The button is found by its path below Message, and pressing it closes the window as well.
    player.Press("Message/Open");
    EXPECT_FALSE(window.IsActive());
}
