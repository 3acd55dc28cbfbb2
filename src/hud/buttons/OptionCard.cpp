#include "hud/buttons/OptionCard.h"

#include "base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "look/Build.h"

#include <algorithm>

static constexpr float BesideLabel = 22; // at least, on both sides together
static constexpr float OfTwoLines = 128; // the width of such a card

Button& AddOptionCard(SceneObject& row, OptionCard card, std::function<void()> onPress)
{
    Button& button = AddEmptyButton(row, std::move(card.Name), card.Plate, std::move(onPress));
    button.Rect().SetSizeDelta(OptionCardSize);
    SceneObject& content = *button.Object().Find("Content");
    Image& picture = AddPicture(content, "Picture", std::move(card.Picture), {});
    if (card.Label.empty()) {
        picture.Rect().Place(Anchor::Upper, {0, -3}, {74, 74});
    } else {
        const Color& color = card.Plate == Plate::Red ? Look::Paper : Look::Ink;
        Text& words = AddWords(content, "Label", card.Label, Look::SmallSize, color);
        words.Shrinks = false;
        const float wanted = words.PreferredSize(0) + BesideLabel;
        const bool isOneLine = wanted <= WidestCard;
        button.Rect().SetWidth(isOneLine ? std::max(wanted, OptionCardSize.X) : OfTwoLines);
        words.Rect().Place(Anchor::Lower, {0, card.Cost ? 19.0f : 16.0f},
                           {button.Rect().Size().X - BesideLabel / 2, isOneLine ? 26.0f : 50.0f});
        const float size = isOneLine ? 42 : 30;
        picture.Rect().Place(Anchor::Upper, {0, isOneLine ? -2.0f : 3.0f}, {size, size});
    }
    if (card.Cost)
        button.Object().AddWith<EnergyPrice>([&](EnergyPrice& price) {
            price.Amount = *card.Cost;
            price.Shown = &AddPriceChip(content, *card.Cost);
            price.Shown->Object().Parent()->Rect()->SetAnchoredPosition({0, -20});
        });
    return button;
}

Image& AddOptionBar(const Button& card)
{
    Image& bar = AddCardBar(*card.Object().Find("Content"));
    bar.Object().Parent()->Rect()->SetAnchoredPosition({0, 43}); // above the word, on feet at most
    return bar;
}

void ShowProgress(Image& bar, std::optional<float> progress)
{
    bar.Object().Parent()->SetActive(progress.has_value());
    bar.FillAmount = progress.value_or(0);
}

Text& AddOptionQueue(const Button& card)
{
    SceneObject& queue = card.Object().Find("Content")->AddChild("Queue");
    queue.Rect()->Place(Anchor::UpperRight, {14, 14}, {56, 36});
    AddSheet(queue, "Sheet", "Pictures/panels/chip");
    Text& waiting = AddWords(queue, "Text", "", 24);
    waiting.Rect().Fill(4);
    return waiting;
}

void ShowQueue(Text& sign, int waiting)
{
    sign.Set(Format("+ {0}", waiting));
    sign.Object().Parent()->SetActive(waiting > 0);
}
