#include "hud/hints/HowToPlay.h"

#include "engine/ui/Build.h"
#include "engine/ui/Image.h"
#include "engine/ui/SubCanvas.h"
#include "engine/ui/Text.h"
#include "look/parts/HudParts.h"
#include "look/windows/UIFullscreenOverlayBorder.h"
#include "look/windows/UIStackedPanel.h"

namespace
{
constexpr int AboveWindows = 100;
constexpr float StepWidth = 280;

struct Step {
    const char* Title;
    const char* Picture;
    const char* Words;
};
constexpr Step Steps[] = {
    {"Build", "Pictures/slug_towers/unit_cat_infantry", "Tap a slot of your colour and choose a tower."},
    {"Send", "SlugIcons/unit_cat_infantry", "Drag slugs onto the enemy, a free slot or a geyser."},
    {"Help", "Icons/Gorvalds/gorvald_boots_cast", "Drag your Gorvald and his powers onto the field."},
    {"Grow", "Pictures/buildings/nexus", "Tap your towers and your nexus to improve them."},
};
} // namespace

SceneObject& AddHowToPlay(SceneObject& canvas)
{
    SceneObject& page = canvas.AddChild(
        UIFullscreenOverlayBorderTemplate(UIFullscreenOverlayBorder::DismissBehaviourType::SetInactive));
    page.Add<SubCanvas>().SortingOrder = AboveWindows;
    page.Add<UIStackedPanel>();
    SceneObject& steps = AddRow(page, "Steps", 20);
    for (const Step& step : Steps) {
        SceneObject& part = steps.AddChild(step.Title);
        part.Rect()->SetSizeDelta({StepWidth, 460});
        AddWords(part, "Title", step.Title, 44).Rect().Place(Anchor::Upper, {0, 0}, {StepWidth, 60});
        AddPicture(part, "Picture", step.Picture, {}).Rect().Place(Anchor::Upper, {0, -76}, {210, 210});
        Text& words = AddWords(part, "Words", step.Words, 27);
        words.Shrinks = false;
        words.Rect().Place(Anchor::Lower, {0, 0}, {StepWidth, 150});
    }
    page.Get<UIFullscreenOverlayBorder>()->SetContent(steps);
    page.SetActive(false);
    return page;
}
