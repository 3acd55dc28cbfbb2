#pragma once
#include "data/Record.h"
#include "engine/container/Injectable.h"
#include "items/instances/ItemInstanceFactory.h"
#include "menus/shops/ShopOffer.h"
#include "menus/shops/ShopSchedule.h"
#include "profile/LocalProfile.h"

#include <map>

namespace Data
{
struct ShopItemGeneratorData;
}

// What a shop has until its schedule changes.
struct ShopPeriodInstance {
    ShopScheduleDetails CurrentSchedule;
    std::vector<std::shared_ptr<ShopOffer>> Offers; // none while it is closed

    bool IsAvailablePeriod() const { return CurrentSchedule.IsAvailablePeriod; }
    bool IsExpired(ShopScheduleDetails::Time now) const { return now >= CurrentSchedule.NextExpiryUTC(); }
};

// Stocks the shops whose offers come and go. For each period all players are given the same set of a shop and as many
// offers, each of another kind; which these are depends on their level. The same things are there when the game is
// started anew, also those that were bought: until then, these stay sold.
class CavernShopOffersProvider final : public Injectable
{
public:
    using Shop = Data::Record<Data::ShopConfigData>;
    using Period = std::shared_ptr<const ShopPeriodInstance>;

    static Shop ReadShop(Container& services, const std::string& id); // of the game's content
    Period GetCurrentShopPeriod(const Shop& shop);
    ShopScheduleDetails GetCurrentShopSchedule(const Shop& shop) const;
    bool HasContents(const Shop& shop) const { return GetCurrentShopSchedule(shop).IsAvailablePeriod; }

    void Inject(Container& services) override;

private:
    using Offers = std::vector<std::shared_ptr<ShopOffer>>;
    ShopPeriodInstance MakePeriod(const Data::ShopConfigData& shop, const ShopScheduleDetails& schedule) const;
    Offers Stock(const Data::ShopConfigData& shop, std::int32_t seed) const;
    // Of a kind that isn't offered yet; or none.
    std::optional<RolledItemRecipe> MakeRecipe(const Data::ShopConfigData& shop,
                                               const Data::ShopItemGeneratorData& wanted,
                                               const std::vector<std::string>& offeredKinds) const;
    std::shared_ptr<ShopOffer> MakeSpecificOffer(const Data::ShopConfigData& shop,
                                                 const RolledItemRecipe& recipe) const; // or none

    ILocalProfile* _profile = nullptr;
    const GameTimeProvider* _gameTime = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    std::map<std::string, Period> _curPeriodDict; // by shop
};
