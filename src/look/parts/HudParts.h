#pragma once
#include "engine/draw/Picture.h"
#include "engine/ui/UIRect.h"

#include <functional>
#include <string>
#include <string_view>

class Button;
class Image;
class Text;
namespace QvSim
{
struct IDataInstance;
}

// What the battle's interface is made of, in the drawn look of content/pictures.
namespace HudLook
{
inline constexpr Color Ink = Color::Hex(0x38284a);
inline constexpr Color Paper = Color::Hex(0xfff6e0);
inline constexpr Color Gold = Color::Hex(0xffd34e);
inline constexpr Color Short = Color::Hex(0xd1352b); // of a price that can't be paid
inline constexpr Color Dull{0.62f, 0.6f, 0.7f};      // of what can't be used now

inline constexpr float Thumb = 88;       // the least size of what is pressed: on a phone, a unit is half a pixel
inline constexpr Vector2 Card{104, 132}; // what is dragged onto the field
inline constexpr float Margin = 16;      // from the edges of the screen
} // namespace HudLook

PicturePtr FindPicture(const SceneObject& near, std::string_view address);
PicturePtr FindPicture(const SceneObject& near, std::string_view address, const Color& owner); // masks in this colour

std::string NameOf(const QvSim::IDataInstance& kind); // as the player reads it

void PlaySound(const SceneObject& near, std::string_view name); // of Sounds/; the same wherever the camera looks

// Pictures keep their proportions, sheets stretch between their borders. Neither takes pointers.
Image& AddPicture(SceneObject& parent, std::string name, PicturePtr picture, Vector2 size);
Image& AddPicture(SceneObject& parent, std::string name, std::string_view address, Vector2 size);
Image& AddSheet(SceneObject& parent, std::string name, std::string_view address);
Text& AddWords(SceneObject& parent, std::string name, std::string text, float size, const Color& color = HudLook::Ink);

// A price in energy at the lower edge of a card; the words of the amount.
Text& AddPriceChip(SceneObject& card, int energy);

// A thin bar above the lower edge of a card; the part that fills. Its parent holds it all.
Image& AddCardBar(SceneObject& card);

// An empty button on a plate of that name in panels/, such as "button_red"; what it shows goes into its "Content".
Button& AddPlateButton(SceneObject& parent, std::string name, const std::string& plate, std::function<void()> onPress);
// The same with words, and a picture before them unless the address is empty.
Button& AddWordButton(SceneObject& parent, std::string name, const std::string& plate, std::string text,
                      std::string_view address, std::function<void()> onPress);
