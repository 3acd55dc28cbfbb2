#pragma once
#include "engine/scene/Component.h"

class Clock;
class ItemTile;
struct ItemInstanceDefinition;

// The back of a tile: it tells an item's rarity and kind alone, until it is turned over.
class ItemCover final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    ItemTile* Tile = nullptr; // set by the template, like what follows
    SceneObject* Back = nullptr;
    SceneObject* Rays = nullptr;

    void TurnOver() { _isTurning = true; }

    void Inject(Container& services) override;
    void Awake() override { Show(); }
    void Update() override;

private:
    void Show();

    const Clock* _clock = nullptr;
    bool _isTurning = false;
    float _turned = 0; // the share of the way
};

ItemCover& AddItemCover(ItemTile& tile, const ItemInstanceDefinition& item);
