#pragma once
#include <optional>
#include <string>
#include <vector>

struct IItemInstance;
class SceneObject;

// All that there is to know about an item, on paper that scrolls when there is much. It stands in the middle, until
// Place or Fill says otherwise, and is made anew for another item.
// An item above the greatest level, which is the player's unless told, says what it requires.
SceneObject& AddUIItemCard(SceneObject& parent, const IItemInstance& item, std::optional<int> maxLevel = {});

// What stands on the card, filling a place on other paper.
void AddUIItemCardLines(SceneObject& place, const IItemInstance& item, std::optional<int> maxLevel = {});

// The card above everything else, until it is dismissed.
void RaiseItemCard(const SceneObject& near, const IItemInstance& item, std::optional<int> maxLevel = {});

// A Gorvald's abilities with their names, one below the other.
void AddAbilityLines(SceneObject& column, const std::vector<std::string>& abilityIds, float width);
