/*
 * Holds the table that pairs each page's name with its builder, and makes the titled panel that
 * builders can fill.
 */
#include "look/gallery/Pages.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/gallery/PageParts.h"

std::span<const GalleryPage> GalleryPages()
{
    // Static, because the returned span only points at the table and would otherwise outlive it.
    static constexpr GalleryPage pages[] = {
        {"screen", BuildScreenPage},       {"window", BuildWindowPage},
        {"world", BuildWorldPage},         {"particles", BuildParticlesPage},
        {"animation", BuildAnimationPage}, {"text", BuildTextPage},
        {"pictures", BuildPicturesPage},   {"sound", BuildSoundPage},
        {"buttons", BuildButtonsPage},     {"options", BuildOptionsPage},
        {"sliders", BuildSlidersPage},     {"text_fields", BuildTextFieldsPage},
        {"dropdown", BuildDropdownPage},   {"scroll_area", BuildScrollAreaPage},
        {"layout", BuildLayoutPage},
    };
    return pages;
}

SceneObject& AddPagePanel(Scene& scene, const std::string& title)
{
    SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
    AddSea(canvas);
    SceneObject& panel = AddPanel(canvas, "Panel", {980, 560});
    auto& column = panel.Add<ColumnLayout>();
    column.Padding = {40, 40, 64, 40};
    column.Spacing = 16;
    // The width stays at 980 while the height follows the column's content.
    panel.Add<FitContent>().Width = false;
    SceneObject& ribbon = AddRibbon(panel, "Ribbon", title);
    // Raised by 42, half its height of 84, so that the ribbon sits across the panel's upper edge.
    ribbon.Rect()->Place(Anchor::Upper, {0, 42}, {560, 84});
    // Keeps the ribbon out of the column, which would otherwise give it a place among the content.
    ribbon.Add<FixedSize>().Ignored = true;
    return panel;
}
