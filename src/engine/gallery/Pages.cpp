/*
 * Lists the gallery's pages by name with the functions that build them, and gives builders a
 * common frame: a canvas with a background that fills it and a centred panel that stacks its
 * children below a title. A builder adds its parts to the object that AddPagePanel returns.
 */
#include "engine/gallery/Pages.h"
#include "engine/gallery/PageParts.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/ui/Build.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plate.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"

std::span<const GalleryPage> GalleryPages()
{
    // Static, so that the returned span stays valid after the call.
    static constexpr GalleryPage pages[] = {
        {"world", BuildWorldPage},         {"particles", BuildParticlesPage},
        {"animation", BuildAnimationPage}, {"text", BuildTextPage},
        {"pictures", BuildPicturesPage},   {"sound", BuildSoundPage},
        {"buttons", BuildButtonsPage},     {"toggles", BuildTogglesPage},
        {"sliders", BuildSlidersPage},     {"text_fields", BuildTextFieldsPage},
        {"dropdown", BuildDropdownPage},   {"scroll_area", BuildScrollAreaPage},
        {"layout", BuildLayoutPage},
    };
    return pages;
}

SceneObject& AddPagePanel(Scene& scene, const std::string& title)
{
    SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
    Image& background = AddImage(canvas, "Background", nullptr);
    background.Tint = Color::Hex(0x6f9c8b);
    background.Rect().Fill();
    SceneObject& panel = AddPanel(canvas, "Panel").Object();
    panel.Rect()->Place(Anchor::Center, {}, {860, 500});
    auto& column = panel.Add<ColumnLayout>();
    column.Padding = Padding::All(36);
    column.Spacing = 20;
    // The width stays at 860 while the height follows the content, so the 500 above holds only
    // until the first layout.
    panel.Add<FitContent>().Width = false;
    Text& words = AddText(panel, "Title", title, 36);
    words.Style.Bold = true;
    words.Style.Color = Look::Accent;
    return panel;
}
