#pragma once
#include "engine/draw/Picture.h"
#include "engine/math/Vector2.h"

#include <functional>
#include <optional>
#include <string>

class Button;
class Image;
class SceneObject;

inline constexpr Vector2 OptionCardSize{128, 144};

// A button for something to be had: its picture, a few words, and what it costs in energy over the lower edge.
Button& AddOptionCard(SceneObject& row, std::string name, const std::string& plate, PicturePtr picture,
                      const std::string& label, std::optional<int> cost, std::function<void()> onPress);
// A bar below the picture of such a card; the part that fills.
Image& AddOptionBar(const Button& card);
void ShowProgress(Image& bar, std::optional<float> progress); // hides the bar while there is none
