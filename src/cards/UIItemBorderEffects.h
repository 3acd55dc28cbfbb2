#pragma once
#include "engine/ui/Graphic.h"
#include "schema/types_generated.h"

class Clock;

// Sparks that fly off the border of a covered item, in the colours of its rarity.
class UIItemBorderEffects final : public Graphic
{
public:
    UIItemBorderEffects() { TakesHits = false; }

    void Configure(Data::ItemRarityType rarity);

    void Inject(Container& services) override;
    void Update() override;
    void Draw(DrawList& list, const Rectangle& area) override;

private:
    const Clock* _clock = nullptr;
    Color _young, _old;
    float _seconds = 0;
};
