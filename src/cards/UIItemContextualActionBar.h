#pragma once
#include "engine/scene/Component.h"
#include "reactive/Event.h"

#include <vector>

class Button;

// What can be done with an item right where it lies. A set of them is their sum.
enum class ItemContextualAction { None = 0, Info = 1, Equip = 2, Unequip = 4, Sell = 8 };
constexpr ItemContextualAction operator|(ItemContextualAction a, ItemContextualAction b)
{
    return static_cast<ItemContextualAction>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool HasAction(ItemContextualAction set, ItemContextualAction action)
{
    return (static_cast<int>(set) & static_cast<int>(action)) != 0;
}

// A button for each action, of which some are shown and some of those are off.
class UIItemContextualActionBar final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    struct ContextActionPair {
        ItemContextualAction Action;
        ::Button* Button;
    };

    std::vector<ContextActionPair> Actions; // set by the template

    Event<ItemContextualAction> OnActionPressed;

    void Configure(ItemContextualAction visible, ItemContextualAction disabled);
};

UIItemContextualActionBar& AddContextualActionBar(SceneObject& badge); // below it
