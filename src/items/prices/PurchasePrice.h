#pragma once
#include <cstdint>

enum class CurrencyType : std::int32_t { Basic = 0, Premium = 1 };

struct PurchasePrice {
    CurrencyType Currency{};
    std::int32_t Cost = 0;

    bool operator==(const PurchasePrice&) const = default;
};

constexpr int LeastPriceInShops = 70; // in coins
