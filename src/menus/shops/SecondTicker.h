#pragma once
#include <algorithm>

// Counts frames, and tells once a second. After a late frame, a second at most is made up for.
struct SecondTicker {
    float Left = 1;

    bool Tick(float frameSeconds)
    {
        Left -= frameSeconds;
        if (Left > 0)
            return false;
        Left = std::max(Left, -1.0f) + 1;
        return true;
    }
};
