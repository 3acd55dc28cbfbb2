#pragma once
#include "engine/ui/UIRect.h"
#include "menus/items/ItemFilter.h"
#include "reactive/Event.h"

class Image;

enum class SortDirection { Ascending, Descending };

// Above a list of items: hides those that can't be used, all but the best of each kind, and turns the order round.
class UIItemGridRibbon final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr float Width = 420;

    ItemFilter Filter;         // as the player has set it
    Image* SortIcon = nullptr; // set by the template

    Event<SortDirection> OnSortDirectionChanged; // each of these, and then the last one
    Event<bool> OnHideUnusableChanged;
    Event<bool> OnHideSimilarChanged;
    Event<> OnSettingChanged;

    void PressedSortUpDown();
};

UIItemGridRibbon& AddUIItemGridRibbon(SceneObject& parent, const ItemFilter& first = {});
