#include "hud/plates/TouchedBeside.h"

#include "engine/input/Input.h"
#include "engine/ui/ScreenPoint.h"

#include <algorithm>

bool IsTouchedBeside(const Input& input, std::initializer_list<const UIRect*> parts)
{
    const auto isBeside = [&parts](Vector2 place) {
        return std::ranges::none_of(parts, [place](const UIRect* part) { return IsSeenAt(*part, place); });
    };
    const Mouse& mouse = input.Mouse();
    return (mouse.WentDown && isBeside(mouse.Position)) ||
           std::ranges::any_of(input.Touches(), [&isBeside](const Touch& touch) {
               return touch.Phase == TouchPhase::Began && isBeside(touch.Position);
           });
}
