#include "cards/loot/Confetti.h"

#include "base/Clock.h"
#include "engine/container/Container.h"

#include <cmath>

namespace
{
constexpr int Snippets = 90;
constexpr Color Papers[] = {Color::Hex(0xffd34e), Color::Hex(0xe8694a), Color::Hex(0x4fb58a), Color::Hex(0x5b8fd8),
                            Color::Hex(0xc79af2)};
} // namespace

void Confetti::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Confetti::Update()
{
    _seconds += _clock->UnscaledFrameTime();
}

void Confetti::Draw(DrawList& list, const Rectangle& area)
{
    for (int i = 0; i < Snippets; ++i) {
        const float number = static_cast<float>(i);
        const float across = std::fmod(number * 0.618f, 1.0f);
        const float delay = std::fmod(number * 0.377f, 1.0f);
        const float fallen = (_seconds - delay) * (220 + 240 * std::fmod(number * 0.237f, 1.0f));
        const Vector2 middle{area.X + area.Width * across + 24 * std::sin(_seconds * 2 + number), area.Top() - fallen};
        const Vector2 size{14 * std::abs(std::cos(_seconds * (3 + 3 * across) + number)), 20};
        if (fallen > 0 && middle.Y > area.Y)
            list.FillRounded(Rectangle::Around(middle, size), 3, Papers[i % std::size(Papers)]);
    }
}
