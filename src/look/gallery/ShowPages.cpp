/*
 * Builds the pages for text, pictures and sound, each as rows in a titled panel. Text and pictures
 * are laid out once and then stand still, while the sound page has buttons and a slider that all
 * work on one audio source.
 */
#include "engine/assets/Assets.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/gallery/PageParts.h"

namespace
{
// Width 900 fits in the panel of 980. Bold is switched off so that the bold tag can be told apart,
// and the text is returned for further styling.
Text& AddWide(SceneObject& panel, const std::string& words, float size)
{
    Text& text = AddParagraph(panel, "Size " + std::to_string(int(size)), words, 900, size);
    text.Style.Bold = false;
    return text;
}
} // namespace

void BuildTextPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Text");
    for (float size : {16.0f, 24.0f, 40.0f})
        AddWide(panel, "Slugs jog, vex, quiz: 0123456789", size);
    AddWide(panel,
            "<b>Bold</b>, <color=#ffd34e>golden</color>, <size=150%>large</size>, a coin <sprite "
            "name=\"Pictures/hud/coin\"> among the words, and a <tag> that nobody knows.",
            25);
    AddWide(panel,
            "A longer text is broken between its words, so that it stays within its box; this one stands in the "
            "middle.",
            21)
        .Style.Alignment = TextAlignment::Center;
}

void BuildPicturesPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Pictures at every size");
    Assets& assets = scene.Services().Get<Assets>();
    PicturePtr slug = assets.Get<Picture>("SlugIcons/slug_frostbell");
    SceneObject& sizes = AddRow(panel, "Sizes", 12);
    // Each size is about one and a half times the one before. With the gaps the row is 560 wide.
    for (float size : {24.0f, 36.0f, 54.0f, 81.0f, 122.0f, 183.0f})
        AddPicture(sizes, "Slug " + std::to_string(int(size)), slug, {size, size});

    SceneObject& filled = AddRow(panel, "Filled", 24);
    // Each share is shown in both ways of filling, so 0.25 gives a quarter of a turn and a quarter
    // of the length.
    for (float share : {0.25f, 0.6f, 0.9f}) {
        Image& around =
            AddPicture(filled, "Around", assets.Get<Picture>("Icons/Abilities/cmda_flame_strike"), {96, 96});
        around.Fill = Image::Filling::Around;
        around.FillAmount = share;
        Image& along = AddPicture(filled, "Along", assets.Get<Picture>("Pictures/hud/star"), {96, 96});
        along.Fill = Image::Filling::Along;
        along.FillAmount = share;
    }
    SceneObject& stretched = AddRow(panel, "Stretched", 24);
    // Without KeepsAspect the picture takes on the whole size, even where its proportions differ.
    for (Vector2 size : {Vector2{120, 96}, {300, 96}, {120, 60}})
        AddPicture(stretched, "Panel", assets.Get<Picture>("Pictures/panels/panel"), size).KeepsAspect = false;
}

void BuildSoundPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Sound");
    Assets& assets = scene.Services().Get<Assets>();
    AudioSource& source = panel.Add<AudioSource>();
    SceneObject& row = AddRow(panel, "Row", 16);
    // The clip is fetched while the button is made and kept in its handler; the source is held by
    // reference and must live as long as the buttons.
    for (const char* name : {"click", "coin", "build_done"})
        AddButton(row, name, Plate::Blue, name, [&source, clip = assets.Get<AudioClip>(std::string("Sounds/") + name)] {
            // The clip has to be in place before Play, since all the buttons share the one source.
            source.Clip = clip;
            source.Play();
        });
    AddWords(panel, "Words", "Pitch");
    // The pitch belongs to the source and not to a clip, so it carries over to whichever sound is
    // pressed next.
    AddSlider(panel, "Pitch", 1, [&source](float pitch) { source.Pitch = pitch; }).SetRange(0.5f, 2);
}
