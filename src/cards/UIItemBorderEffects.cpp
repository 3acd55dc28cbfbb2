#include "cards/UIItemBorderEffects.h"

#include "base/Clock.h"
#include "cards/ItemTile.h"
#include "engine/container/Container.h"

#include <cmath>

namespace
{
constexpr int Sparks = 18;
constexpr float Lifetime = 1.4f;
constexpr float Flight = 24;
constexpr float Size = 16;

// A share of the way around, from the upper left corner on.
Vector2 OnBorder(const Rectangle& area, float share)
{
    const float way = share * 2 * (area.Width + area.Height);
    if (way < area.Width)
        return {area.X + way, area.Top()};
    if (way < area.Width + area.Height)
        return {area.Right(), area.Top() - (way - area.Width)};
    if (way < 2 * area.Width + area.Height)
        return {area.Right() - (way - area.Width - area.Height), area.Y};
    return {area.X, area.Y + (way - 2 * area.Width - area.Height)};
}
} // namespace

void UIItemBorderEffects::Configure(Data::ItemRarityType rarity)
{
    _old = ColorOfRarity(rarity);
    _young = Lerp(_old, Colors::White, 0.7f);
}

void UIItemBorderEffects::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void UIItemBorderEffects::Update()
{
    _seconds += _clock->UnscaledFrameTime();
}

void UIItemBorderEffects::Draw(DrawList& list, const Rectangle& area)
{
    for (int i = 0; i < Sparks; ++i) {
        const float lives = _seconds / Lifetime + float(i) / Sparks;
        const float age = lives - std::floor(lives);
        const Vector2 start = OnBorder(area, std::fmod(float(i) * 0.618f + std::floor(lives) * 0.377f, 1.0f));
        const Vector2 place = start + Normalized(start - area.Center()) * (Flight * age);
        const float size = Size * std::sin(age * 3.1416f);
        list.FillRounded(Rectangle::Around(place, {size, size}), size / 2, Lerp(_young, _old, age));
    }
}
