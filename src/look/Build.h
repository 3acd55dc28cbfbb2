#pragma once
#include "engine/draw/Picture.h"
#include "engine/ui/UIRect.h"
#include "look/Look.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Button;
class CountingNumber;
class Dropdown;
class Image;
class Scene;
class ScreenCanvas;
class ScrollArea;
class Slider;
class Text;
class TextField;
class UICheckboxButton;

// All that screens are made of, in the game's one look. Each function adds a child with a usual size and a name, by
// which tests find it:
//
//     SceneObject& offer = AddPanel(canvas, "Offer", {520, 340});
//     AddWords(offer, "Title", "A new slug!", Look::TitleSize).Rect().Place(Anchor::Upper, {0, -24}, {460, 56});
//     AddButton(offer, "Buy", Plate::Yellow, {"Buy", "Pictures/hud/coin"}, [this] { Buy(); })
//         .Rect().Place(Anchor::Lower, {0, 24}, {300, Look::Thumb});
//
// What no row, column or grid arranges stands in the middle of its parent, until Place or Fill says otherwise.
// `gallery` shows them all.

ScreenCanvas& AddScreenCanvas(Scene& scene, std::string name, int sortingOrder = 0);
// The part of a canvas that no notch or round corner covers: all but backgrounds belongs there.
SceneObject& AddSafeArea(SceneObject& canvas);

// ── Pictures and words: none of them takes pointers ──
PicturePtr FindPicture(const SceneObject& near, std::string_view address);
Image& AddPicture(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size); // keeps its proportions
Image& AddPicture(SceneObject& parent, std::string name, std::string_view address, Vector2 size);
Image& AddSheet(SceneObject& parent, std::string name, std::string_view address); // fills the parent; its borders stay

// One bold line in the middle, with smaller letters where the width is scarce.
Text& AddWords(SceneObject& parent, std::string name, std::string text, float size = Look::TextSize,
               const Color& color = Look::Ink);
// As many lines as it needs at its width, from the left.
Text& AddParagraph(SceneObject& parent, std::string name, std::string text, float width, float size = Look::TextSize,
                   const Color& color = Look::Ink);

// ── Surfaces ──
enum class Sheet {
    Paper, // windows and cards
    Inset, // a part of a paper one
    Dusk,  // behind a list of cards
    Dark   // at the edges of a screen: coins, names, tabs
};
SceneObject& AddPanel(SceneObject& parent, std::string name, Vector2 size, Sheet sheet = Sheet::Paper);
Image& AddSea(SceneObject& canvas);  // behind all screens between the battles
Image& AddVeil(SceneObject& parent); // darkens all that is behind it, and lets no press through
Image& AddLine(SceneObject& parent, std::string name, float width); // between lines on paper

enum class Ribbon { Dusk, Gold, Red };
// A title on a plate of its own, with a quieter line below it unless that is empty; its "Title" and "Subtitle".
SceneObject& AddRibbon(SceneObject& parent, std::string name, std::string title, std::string subtitle = "",
                       Ribbon ribbon = Ribbon::Dusk);

// ── Buttons: grey while they are off ──
enum class Plate {
    Green,  // takes the player on: one on a screen
    Blue,   // leads elsewhere
    Yellow, // opens a sale or a purchase
    Red,    // can't be undone
    Paper   // undoes or explains
};
// What stands on a button: words, a picture, or both.
struct Label {
    Label(const char* words) : Words(words) {}            // NOLINT: "OK" is a label
    Label(std::string words) : Words(std::move(words)) {} // NOLINT
    Label(std::string words, std::string picture) : Words(std::move(words)), Picture(std::move(picture)) {}
    std::string Words, Picture;
};
Button& AddButton(SceneObject& parent, std::string name, Plate plate, Label label, std::function<void()> onPress = {});
// For what needs more than a label: put it into the button's Content.
Button& AddEmptyButton(SceneObject& parent, std::string name, Plate plate, std::function<void()> onPress = {});
void ChangePlate(Button& button, Plate plate);
Button& AddCloseButton(SceneObject& window, std::function<void()> onPress = {}); // over its upper right corner
Button& AddBackButton(SceneObject& screen, std::function<void()> onPress = {});  // at its upper left

// ── What holds a value ──
UICheckboxButton& AddCheckbox(SceneObject& parent, std::string text, bool isChecked,
                              std::function<void(bool)> onToggled = {}, const Color& color = Look::Ink);
// A whole line of options that can be pressed: a picture, words, and the box at its end.
UICheckboxButton& AddOption(SceneObject& parent, std::string text, std::string_view picture, bool isChecked,
                            std::function<void(bool)> onToggled = {});
Slider& AddSlider(SceneObject& parent, std::string name, float value, std::function<void(float)> onChanged = {});
TextField& AddTextField(SceneObject& parent, std::string name, std::string placeholder);
Dropdown& AddDropdown(SceneObject& parent, std::string name, const std::vector<std::string>& labels,
                      std::function<void(int)> onChanged = {});

// ── Tabs: give one to a UITabButton, SimpleUITab or UIValueTab (look/tabs), which shows that it is chosen ──
SceneObject& AddTabBar(SceneObject& parent, std::string name); // a dark column at the left edge, under the thumb
Button& AddTab(SceneObject& parent, std::string name, Label label);

// ── Arranging ──
SceneObject& AddRow(SceneObject& parent, std::string name, float spacing = Look::Gap);
SceneObject& AddColumn(SceneObject& parent, std::string name, float spacing = Look::Gap);
SceneObject& AddGrid(SceneObject& parent, std::string name, Vector2 cellSize, float spacing = 16);
// The content is a column that grows with its children; sideways it is a row. For long lists see look/lists/ItemGrid.h.
ScrollArea& AddScrollArea(SceneObject& parent, std::string name, bool sideways = false);
// In a layout, texts are as large as their words and other widgets keep their size. This says otherwise; a negative
// height leaves it as it is.
void FixSize(Component& widget, float width, float height = -1);

// ── Amounts ──
// A dark chip with a picture and a number that counts to its new value, such as the player's coins.
CountingNumber& AddAmount(SceneObject& parent, std::string name, std::string_view picture, int amount);
// A price in energy at the lower edge of a card; the words of the amount.
Text& AddPriceChip(SceneObject& card, int energy);
// A bar whose FillAmount is what is done; its parent holds it all.
Image& AddBar(SceneObject& parent, std::string name, Vector2 size, const Color& color = Look::Good);
Image& AddCardBar(SceneObject& card); // a thin one above the lower edge of a card

void PlaySound(const SceneObject& near, std::string_view name); // of Sounds/; the same wherever the camera looks
