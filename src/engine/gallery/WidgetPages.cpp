/*
 * Builds gallery pages that show controls and layouts, each on a fresh page panel. Where a
 * control's change is to be seen, its callback writes it into a text on the same page. Callbacks
 * capture these texts by reference, so a text has to last as long as the control that reports to
 * it. Pictures come from the scene's asset service.
 */
#include "engine/assets/Assets.h"
#include "engine/gallery/PageParts.h"
#include "engine/layout/GridLayout.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

void BuildButtonsPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Buttons");
    Text& count = AddText(panel, "Count", "Not pressed yet");
    count.Rect().SetWidth(600);
    SceneObject& row = AddRow(panel, "Row", 16);
    // The count lives in the closure, which is why the lambda is mutable: the first press shows "1
    // time", the second "2 times".
    AddButton(row, "Press me", [&count, presses = 0]() mutable {
        presses++;
        count.Set("Pressed " + std::to_string(presses) + (presses == 1 ? " time" : " times"));
    });
    AddButton(row, "Locked", [] {}).SetInteractable(false);
    Assets& assets = scene.Services().Get<Assets>();
    AddButton(row, "Build", assets.Get<Picture>("Pictures/hud/hammer"), "Build", [&count] { count.Set("Building …"); });
    AddButton(row, "Pause", assets.Get<Picture>("Pictures/hud/pause"), "", [&count] { count.Set("Paused"); });
}

void BuildTogglesPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Toggles");
    Text& state = AddText(panel, "State", "Music on");
    state.Rect().SetWidth(600);
    // The starting value agrees with the words above, so the page is right before anything is
    // switched.
    AddToggle(panel, "Music", true, [&state](bool isOn) { state.Set(isOn ? "Music on" : "Music off"); });
    AddToggle(panel, "Sounds", false);
}

void BuildSlidersPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Sliders");
    Text& value = AddText(panel, "Value", "50 %");
    // The cast cuts off fractions: a share of 0.678 shows 67 %.
    AddSlider(panel, "Loudness", 0.5f, [&value](float share) { value.Set(std::to_string(int(share * 100)) + " %"); })
        .Object()
        .Rect()
        ->SetWidth(500);
    AddSlider(panel, "Steps", 2).SetRange(0, 5, true);
}

void BuildTextFieldsPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Text fields");
    Text& greeting = AddText(panel, "Greeting", "Who are you?");
    greeting.Rect().SetWidth(700);
    // Emptying the field brings the question back instead of greeting an empty name.
    AddTextField(panel, "Name", "Your name").OnChanged.Subscribe([&greeting](const std::string& name) {
        greeting.Set(name.empty() ? "Who are you?" : "Hello, " + name + "!");
    });
    TextField& number = AddTextField(panel, "Number", "A whole number");
    number.WholeNumbersOnly = true;
    number.GreatestLength = 6;
    // The curly apostrophe takes several bytes in UTF-8, so this field also shows a text with more
    // bytes than letters.
    AddTextField(panel, "Filled", "").Set("Grandmother’s garden");
}

void BuildDropdownPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Dropdown");
    Text& choice = AddText(panel, "Choice", "A calm meadow");
    choice.Rect().SetWidth(600);
    // The words stand in the order of the choices: index 1 is Frost and gives "Wrap up warm". A
    // new choice needs its words at the same place, or the index would run past the array.
    Dropdown& places = AddDropdown(panel, "Places", {"Meadow", "Frost", "Ember"}, [&choice](int index) {
        const char* words[] = {"A calm meadow", "Wrap up warm", "Mind your feet"};
        choice.Set(words[index]);
    });
    places.Open();
}

void BuildScrollAreaPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Scroll area");
    ScrollArea& area = AddScrollArea(panel, "List");
    // Thirty entries of 52 come to 1560 even without spacing, far more than 380, so there is
    // something to scroll.
    area.Object().Rect()->SetSize({520, 380});
    Assets& assets = scene.Services().Get<Assets>();
    const auto icons = assets.Locations("Icons/Abilities", Catalogue::Kind::Picture);
    for (int i = 0; i < 30; i++) {
        SceneObject& row = AddRow(*area.Content, "Row " + std::to_string(i), 16);
        // Starts over when there are fewer pictures than rows: with 8 of them, i = 9 takes picture
        // 1. Without any, the remainder would divide by zero, so the rows then have words only.
        if (!icons.empty())
            AddImage(row, "Icon", assets.Get<Picture>(icons[i % icons.size()]->Address), {52, 52});
        AddText(row, "Words", "Entry number " + std::to_string(i + 1)).Rect().SetSize({300, 52});
    }
}

void BuildLayoutPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Rows, columns and grids");
    Assets& assets = scene.Services().Get<Assets>();
    SceneObject& row = AddRow(panel, "Row", 12);
    for (const char* words : {"One", "Two", "Three"})
        AddButton(row, words, [] {});
    SceneObject& grid = AddGrid(panel, "Grid", {84, 84}, 12);
    // Ten pictures in 7 columns leave three for a second row, which shows how an unfilled row
    // looks.
    grid.Get<GridLayout>()->Columns = 7;
    for (const char* slug : {"slug_boulderback", "slug_cinder", "slug_dotling", "slug_drummer", "slug_frostbell",
                             "slug_grumbler", "slug_mender", "slug_needler", "slug_sparkplug", "slug_zoomer"})
        AddImage(grid, slug, assets.Get<Picture>(std::string("SlugIcons/") + slug));
}
