#pragma once
#include "items/definitions/ItemInstanceDefinition.h"
#include "schema/profile_forms.h"

// What a battle, a chest or an offer hands out.
struct LootDrop {
    std::vector<ItemInstanceDefinition> Items;
    int StandardCurrency = 0;

    // Each item moves the player on in the queue of first rewards, wherever it comes from.
    void AddToResponse(Profile::XResponseT& response) const;
};
