#include "hud/buttons/OptionCard.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "look/Build.h"

Button& AddOptionCard(SceneObject& row, OptionCard card, std::function<void()> onPress)
{
    Button& button = AddEmptyButton(row, std::move(card.Name), card.Plate, std::move(onPress));
    button.Rect().SetSizeDelta(OptionCardSize);
    SceneObject& content = *button.Object().Find("Content");
    const bool isOneWord = card.Label.find(' ') == std::string::npos; // others take two lines
    const float size = card.Label.empty() ? 74 : isOneWord ? 50 : 38;
    AddPicture(content, "Picture", std::move(card.Picture), {}).Rect().Place(Anchor::Upper, {0, -3}, {size, size});
    if (!card.Label.empty()) {
        Text& words = AddWords(content, "Label", card.Label, isOneWord ? 18 : 16, Look::Paper);
        words.Shrinks = isOneWord;
        words.Rect().Place(Anchor::Lower, {0, card.Cost ? 17.0f : 12.0f},
                           {OptionCardSize.X - 12, isOneWord ? 26.0f : 44.0f});
    }
    if (card.Cost)
        button.Object().AddWith<EnergyPrice>([&](EnergyPrice& price) {
            price.Amount = *card.Cost;
            price.Shown = &AddPriceChip(content, *card.Cost);
            price.Shown->Object().Parent()->Rect()->SetAnchoredPosition({0, -22});
        });
    return button;
}

Image& AddOptionBar(const Button& card)
{
    Image& bar = AddCardBar(*card.Object().Find("Content"));
    bar.Object().Parent()->Rect()->SetAnchoredPosition({0, 48});
    return bar;
}

void ShowProgress(Image& bar, std::optional<float> progress)
{
    bar.Object().Parent()->SetActive(progress.has_value());
    bar.FillAmount = progress.value_or(0);
}
