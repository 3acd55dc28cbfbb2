#pragma once
#include "items/definitions/ItemInstanceDefinition.h"
#include "schema/profile_forms.h"

// What a battle, a chest or an offer hands out.
struct LootDrop {
    std::vector<ItemInstanceDefinition> Items;
    int StandardCurrency = 0;

    void AddItems(const std::vector<ItemInstanceDefinition>& items, int standardCurrency);
    // Each item moves the player on in the queue of first rewards, wherever it comes from.
    void AddToResponse(Profile::XResponseT& response) const;
};
