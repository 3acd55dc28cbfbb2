#pragma once
#include "engine/ui/PointerHandlers.h"
#include "look/Build.h"

#include <functional>
#include <optional>
#include <string>

inline constexpr Vector2 OptionCardSize{96, 112}; // wider where a word needs it
inline constexpr float WidestCard = 136;          // at most: "Upgrade" in one line
inline constexpr float PriceBelowCard = 12;       // by so much its price reaches over the lower edge

// Tells when a finger or the mouse comes onto its object.
class OptionHover final : public Component, public IHoverHandler
{
public:
    std::function<void()> Entered; // set by the template

    void OnPointerEnter(const PointerEvent&) override { Entered(); }
    void OnPointerExit(const PointerEvent&) override {}
};

// What stands on a button for something to be had.
struct OptionCard {
    std::string Name;
    ::Plate Plate = Plate::Blue;
    PicturePtr Picture;
    std::string Label = "";       // a word or two, if the picture needs them
    std::optional<int> Cost = {}; // in energy, over the lower edge
};
Button& AddOptionCard(SceneObject& row, OptionCard card, std::function<void()> onPress = {});
// A bar below the picture of such a card; the part that fills.
Image& AddOptionBar(const Button& card);
void ShowProgress(Image& bar, std::optional<float> progress); // hides the bar while there is none
// A sign at its corner, with how many orders wait behind the one at work.
Text& AddOptionQueue(const Button& card);
void ShowQueue(Text& sign, int waiting); // hides the sign while there is none
