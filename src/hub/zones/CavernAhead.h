#pragma once
#include "engine/ui/Graphic.h"

// Has the inside of a cavern drawn while the camera still flies to one of its doors: the screen that it fills soon
// would wait for it. Nothing is seen of it here.
class CavernAhead final : public Graphic
{
public:
    CavernAhead() { TakesHits = false; }

    void Inject(Container& services) override;
    void Draw(DrawList& list, const Rectangle& area) override;

private:
    PicturePtr _inside;
};
