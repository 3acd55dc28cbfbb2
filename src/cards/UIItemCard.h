#pragma once
#include <optional>

struct IItemInstance;
class SceneObject;
class UIWindow;

// All that there is to know about an item, on paper that scrolls when there is much. It stands in the middle, until
// Place or Fill says otherwise, and is made anew for another item.
// An item above the greatest level, which is the player's unless told, says what it requires.
SceneObject& AddUIItemCard(SceneObject& parent, const IItemInstance& item, std::optional<int> maxLevel = {});

// What stands on the card, filling a place on other paper.
void AddUIItemCardLines(SceneObject& place, const IItemInstance& item, std::optional<int> maxLevel = {});
// The same for a place below something that shows already which item it is.
void AddItemParticulars(SceneObject& place, const IItemInstance& item);

// What kind of thing it is, and what it costs in battle. A Gorvald comes for free.
SceneObject& AddItemFacts(SceneObject& parent, const IItemInstance& item);

// The card in a window of its own, yet to be shown.
UIWindow& AddItemCardWindow(SceneObject& parent, const IItemInstance& item, std::optional<int> maxLevel = {});

// The card above everything else, until it is dismissed.
void RaiseItemCard(const SceneObject& near, const IItemInstance& item, std::optional<int> maxLevel = {});

// The abilities that a Gorvald has, with their names, one below the other. Of other items nothing.
void AddAbilityLines(SceneObject& column, const IItemInstance& item, float width);
