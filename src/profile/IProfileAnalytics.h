#pragma once
#include "items/definitions/ItemInstanceDefinition.h"
#include "items/prices/PurchasePrice.h"

// What the profile reports whenever something in it changes. A report that nobody overrides goes nowhere.
class IProfileAnalytics
{
public:
    virtual ~IProfileAnalytics() = default;
    virtual void ReportSpentCurrency(CurrencyType, int /*amount*/) {}
    virtual void ReportLootCurrency(CurrencyType, int /*amount*/) {}
    virtual void ReportLootItem(const Data::ItemInstanceDataT&) {}
    virtual void ReportPlayerLevelUp(int /*newLevel*/) {}
    virtual void ReportUnlockCavern(const std::string& /*cavernId*/) {}
    virtual void ReportUnlockIsland(const std::string& /*islandId*/) {}
    virtual void ReportBuyItem(const ItemInstanceDefinition&, const PurchasePrice&, const std::string& /*source*/) {}
    virtual void ReportBuyCaravanOffer(const std::vector<ItemInstanceDefinition>&, int /*price*/, int /*offerIndex*/) {}
    virtual void ReportBuyShopOffer(const std::string& /*shopId*/, const std::vector<ItemInstanceDefinition>&,
                                    const PurchasePrice&)
    {
    }
};
