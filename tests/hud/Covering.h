#pragma once
#include "engine/ui/ScreenPoint.h"
#include "shell/TestGame.h"
#include "stage/camera/IFieldCover.h"

#include <algorithm>

// Whether a plate lies on one of the cards and chips around the field.
inline bool HidesCards(TestGame& game, const UIRect& plate)
{
    return std::ranges::any_of(game.Get<IFieldCover>().CoveredAreas(),
                               [area = PixelArea(plate)](const Rectangle& card) { return card.Overlaps(area); });
}
