#include "shell/scenes/UpdateScene.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"

void BuildUpdateScene(Scene& scene)
{
    scene.AddObject("Update", [](SceneObject& canvas) {
        canvas.Add<ScreenCanvas>();
        Image& sea = AddPicture(canvas, "Sea", PicturePtr(), {});
        sea.Tint = Look::Sea;
        sea.Rect().Fill();
        SceneObject& message = AddPanel(canvas, "Message", {760, 320});
        AddRibbon(message, "Title", "A new version is here!").Rect()->Place(Anchor::Upper, {0, 40}, {620, 84});
        AddParagraph(message, "Words",
                     "This one is too old to go on with. Please get the new one where you got the game: all that is "
                     "yours is kept.",
                     600, 30);
    });
}
