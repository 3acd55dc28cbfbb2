#pragma once
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstances.h"
#include "items/prices/PurchasePrice.h"
#include "reactive/ReactiveProperty.h"

#include <memory>
#include <optional>
#include <variant>

// Something that a shop sells: an item that is there, or a gamble, whose item is rolled when it is bought.
struct ShopOffer {
    using Item = std::variant<std::shared_ptr<IItemInstance>, RolledItemRecipe>;

    std::string ShopId;
    std::string Title; // may be empty, like the next one
    std::string Descrip;
    Item For;
    PurchasePrice Price;
    bool LimitedQuantity = false;
    ReactiveProperty<int> NumAvailable{1}; // of a limited one
    std::optional<int> CaravanIndex;       // its place among the offers of the caravan

    bool HasQuantityAvailable() const { return !LimitedQuantity || NumAvailable.Value() > 0; }
};
