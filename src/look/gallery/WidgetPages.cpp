/*
 * Builds one page for each kind of control: buttons, options, sliders, text fields, a dropdown, a
 * scroll area and layouts. Where a control has a visible effect, its handler holds a reference to
 * a text, bar or number on the same panel and changes it directly. The first words on these pages
 * are written by hand, so they must agree with the values the controls start with.
 */
#include "engine/assets/Assets.h"
#include "engine/layout/GridLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"
#include "look/gallery/PageParts.h"
#include "look/motion/CountingNumber.h"
#include "look/widgets/Dropdown.h"

void BuildButtonsPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Buttons");
    Text& count = AddWords(panel, "Count", "Not pressed yet");
    SceneObject& first = AddRow(panel, "First", 16);
    // The count lives inside the handler, which must be mutable to change it. The first press
    // gives "Pressed 1 time", the second "Pressed 2 times".
    AddButton(first, "Press me", Plate::Green, "Press me", [&count, presses = 0]() mutable {
        presses++;
        count.Set("Pressed " + std::to_string(presses) + (presses == 1 ? " time" : " times"));
    });
    AddButton(first, "Leads", Plate::Blue, "Leads on");
    AddButton(first, "Opens", Plate::Yellow, {"Opens a sale", "Pictures/hud/coin"});
    SceneObject& second = AddRow(panel, "Second", 16);
    AddButton(second, "Harms", Plate::Red, {"Give up", "Pictures/hud/flag"});
    AddButton(second, "Explains", Plate::Paper, {"Explains", "Pictures/hud/help"});
    AddButton(second, "Locked", Plate::Green, "Locked").SetInteractable(false);
    SceneObject& third = AddRow(panel, "Third", 16);
    for (const char* picture : {"cog", "home", "music", "upgrade"})
        AddButton(third, picture, Plate::Blue, {"", std::string("Pictures/hud/") + picture});
    CountingNumber& coins = AddAmount(third, "Coins", "Pictures/hud/coin", 1240);
    // The amount is read at the press, not when the page is built, so the first press counts from
    // 1240 to 1340.
    AddButton(third, "Earn", Plate::Yellow, "Earn 100", [&coins] { coins.CountTo(coins.Amount() + 100); });
}

void BuildOptionsPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Options");
    // Must match the true passed to the option below, as the text is otherwise set only by its
    // handler.
    Text& state = AddWords(panel, "State", "Music on");
    AddOption(panel, "Music", "Pictures/hud/music", true,
              [&state](bool isOn) { state.Set(isOn ? "Music on" : "Music off"); });
    AddOption(panel, "Sound", "Pictures/hud/sound_on", false);
    SceneObject& row = AddRow(panel, "Row", 16);
    AddCheckbox(row, "Usable", true);
    AddCheckbox(row, "Best", false);
}

void BuildSlidersPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Sliders and bars");
    // Text, bar and slider each get their half separately; from then on the slider's handler keeps
    // the other two in step.
    Text& value = AddWords(panel, "Value", "50 %");
    Image& bar = AddBar(panel, "Progress", {500, 34});
    bar.FillAmount = 0.5f;
    AddSlider(panel, "Loudness", 0.5f,
              [&value, &bar](float share) {
                  // The cast cuts off the fraction, so a share of 0.678 reads 67 %.
                  value.Set(std::to_string(int(share * 100)) + " %");
                  bar.FillAmount = share;
              })
        .Rect()
        .SetWidth(500);
    AddSlider(panel, "Steps", 2).SetRange(0, 5, true);
}

void BuildTextFieldsPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Text fields");
    Text& greeting = AddWords(panel, "Greeting", "Who are you?");
    // A fixed width leaves room for a greeting that grows with the name.
    greeting.Rect().SetWidth(700);
    AddTextField(panel, "Name", "Your name").OnChanged.Subscribe([&greeting](const std::string& name) {
        // An emptied field brings the question back instead of greeting nobody.
        greeting.Set(name.empty() ? "Who are you?" : "Hello, " + name + "!");
    });
    TextField& number = AddTextField(panel, "Number", "A whole number");
    number.WholeNumbersOnly = true;
    // Six characters at most, so 999999 is the greatest number that fits.
    number.GreatestLength = 6;
    AddTextField(panel, "Filled", "").Set("Grandmother’s garden");
}

void BuildDropdownPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Dropdown");
    Text& choice = AddWords(panel, "Choice", "A calm meadow");
    choice.Rect().SetWidth(600);
    Dropdown& places = AddDropdown(panel, "Places", {"Meadow", "Frost", "Ember"}, [&choice](int index) {
        // These follow the order of the options above: index 1 is Frost and gives "Wrap up warm".
        // A new option needs its words here too.
        const char* words[] = {"A calm meadow", "Wrap up warm", "Mind your feet"};
        choice.Set(words[index]);
    });
    // Opened at once, so the page shows the list without a press.
    places.Open();
}

void BuildScrollAreaPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Scroll area");
    ScrollArea& area = AddScrollArea(panel, "List");
    // Thirty rows with icons 52 high need at least 1560 units, far more than 360, so there is
    // something to scroll.
    area.Rect().SetSize({520, 360});
    Assets& assets = scene.Services().Get<Assets>();
    const auto icons = assets.Locations("Icons/Abilities", Catalogue::Kind::Picture);
    for (int i = 0; i < 30; i++) {
        SceneObject& row = AddRow(*area.Content, "Row " + std::to_string(i), 16);
        // Without icons the remainder would divide by zero, so the rows then have words only. With
        // fewer icons than rows they repeat.
        if (!icons.empty())
            AddPicture(row, "Icon", icons[i % icons.size()]->Address, {52, 52});
        AddWords(row, "Words", "Entry number " + std::to_string(i + 1));
    }
}

void BuildLayoutPage(Scene& scene)
{
    SceneObject& panel = AddPagePanel(scene, "Rows, columns and grids");
    SceneObject& row = AddRow(panel, "Row", 12);
    for (const char* words : {"One", "Two", "Three"})
        AddButton(row, words, Plate::Blue, words).Rect().SetWidth(200);
    SceneObject& grid = AddGrid(panel, "Grid", {84, 84}, 12);
    // Ten pictures make a row of seven and a row of three; seven cells and six gaps are 660 wide.
    grid.Get<GridLayout>()->Columns = 7;
    for (const char* slug : {"slug_boulderback", "slug_cinder", "slug_dotling", "slug_drummer", "slug_frostbell",
                             "slug_grumbler", "slug_mender", "slug_needler", "slug_sparkplug", "slug_zoomer"})
        AddPicture(grid, slug, std::string("SlugIcons/") + slug, {84, 84});
}
