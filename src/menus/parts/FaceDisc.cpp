#include "menus/parts/FaceDisc.h"

#include "engine/ui/Image.h"
#include "look/Build.h"

namespace
{
constexpr float Size = 58;
}

Image& AddFaceDisc(SceneObject& button, std::string name)
{
    SceneObject& disc = button.AddChild(std::move(name));
    disc.Rect()->SetAnchor(Anchor::UpperRight).SetAnchoredPosition({-8, 2}).SetSizeDelta({Size, Size});
    for (const auto& [color, margin] : {std::pair(Look::Ink, 0.0f), std::pair(Look::Gold, 4.0f)}) {
        Image& circle = AddPicture(disc, "Disc", PicturePtr(), {});
        circle.KeepsAspect = false;
        circle.Tint = color;
        circle.Radius = Size / 2 - margin;
        circle.Rect().Fill(margin);
    }
    Image& face = AddPicture(disc, "Face", PicturePtr(), {});
    face.Rect().Fill(7);
    return face;
}
