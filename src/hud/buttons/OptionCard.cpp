#include "hud/buttons/OptionCard.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "look/parts/HudParts.h"

Button& AddOptionCard(SceneObject& row, std::string name, const std::string& plate, PicturePtr picture,
                      const std::string& label, std::optional<int> cost, std::function<void()> onPress)
{
    Button& button = AddPlateButton(row, std::move(name), plate, std::move(onPress));
    button.Rect().SetSizeDelta(OptionCardSize);
    SceneObject& content = *button.Object().Find("Content");
    AddPicture(content, "Picture", std::move(picture), {}).Rect().Place(Anchor::Upper, {0, 4}, {60, 60});
    Text& words = AddWords(content, "Label", label, 18, HudLook::Paper);
    words.Shrinks = label.find(' ') == std::string::npos; // others may take two lines
    const float margin = words.Shrinks ? 5 : 12;
    words.Rect().Place(Anchor::Lower, {0, cost ? 18.0f : 6.0f}, {OptionCardSize.X - 2 * margin, 46});
    if (cost)
        button.Object().AddWith<EnergyPrice>([&](EnergyPrice& price) {
            price.Amount = *cost;
            price.Shown = &AddPriceChip(content, *cost);
            price.Shown->Object().Parent()->Rect()->SetAnchoredPosition({0, -22});
        });
    return button;
}

Image& AddOptionBar(const Button& card)
{
    Image& bar = AddCardBar(*card.Object().Find("Content"));
    bar.Object().Parent()->Rect()->SetAnchoredPosition({0, 60});
    return bar;
}

void ShowProgress(Image& bar, std::optional<float> progress)
{
    bar.Object().Parent()->SetActive(progress.has_value());
    bar.FillAmount = progress.value_or(0);
}
