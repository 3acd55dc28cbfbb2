#pragma once
#include "engine/ui/UIRect.h"

// Over the whole width, as high as it is told, in the middle of what is free between the lower and upper margin: so
// that a high screen leaves no hole below.
inline void PlaceInTheMiddle(UIRect& rect, float height, float lower = 0, float upper = 0)
{
    rect.SetAnchors({0, 0.5f}, {1, 0.5f}).SetPivot(Anchor::Center);
    rect.SetAnchoredPosition({0, (lower - upper) / 2}).SetSizeDelta({0, height});
}
