/*
 * Turns what happens in the game into named events with parameters and hands them to one sink.
 * Most reports pass through Report, which puts the player's level and both balances in front. The
 * level events instead carry the squad that SetEncounterInfo has stored, so that must be called
 * before ReportLevelState. Level wins and player level-ups also go to a second manager, which
 * shares the sink and the profile.
 */
#include "shell/analytics/CustomAnalyticsManager.h"

#include "base/Log.h"
#include "encounters/ArenaConfig.h"
#include "schema/design_generated.h"
#include "schema/items_forms.h"

#include <algorithm>

namespace
{
const char* NameOf(Data::ItemRarityType rarity)
{
    return Data::EnumNameItemRarityType(rarity);
}

// There are only two names: whatever is not Basic is called Premium.
const char* NameOf(CurrencyType currency)
{
    return currency == CurrencyType::Basic ? "Basic" : "Premium";
}

// In the order of their letters, so that the same squad always reads the same.
std::string ListToString(std::vector<std::string> ids)
{
    // The vector came by value, so sorting it leaves the caller's ids alone. The ids b and a give
    // "a b", and no ids give an empty string.
    std::ranges::sort(ids);
    std::string list;
    for (const std::string& id : ids)
        list += (list.empty() ? "" : " ") + id;
    return list;
}

// Adds at the end without looking for names that are already there, so a repeated name would stand
// twice.
void Append(AnalyticsParameters& to, const AnalyticsParameters& from)
{
    to.insert(to.end(), from.begin(), from.end());
}
} // namespace

// The shared values are read at the moment of the call. Whether a balance already lacks the price
// of a purchase thus depends on whether the caller reports before or after paying.
void CustomAnalyticsManager::Report(const std::string& eventName, AnalyticsParameters details)
{
    AnalyticsParameters all{{"player_level", _profile.PlayerLevel()},
                            {"total_basic", _profile.Inventory.CurrencyBasic().Value()},
                            {"total_premium", _profile.Inventory.CurrencyPremium().Value()}};
    Append(all, details);
    _sink.Send(eventName, all);
}

// Made at the first call and kept from then on. It copies the profile's completed levels at that
// moment, so a win recorded before the first call counts as already reported.
AppsFlyerAnalyticsManager& CustomAnalyticsManager::Attribution()
{
    return _attribution ? *_attribution : _attribution.emplace(_sink, _profile);
}

// Replaces what the last battle left, and the result serves every level event until the next call.
// Without a local human player it stays empty; with two, each adds entries under the same names.
void CustomAnalyticsManager::SetEncounterInfo(const ArenaConfig& battle)
{
    _encounter.clear();
    for (const ArenaPlayerConfig& player : battle.InitialPlayerConfigs) {
        if (!player.IsLocalHumanPlayer)
            continue;
        const PlayerItemLoadout& loadout = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout;
        // Without a gorvald both of its parameters are left out, while the units are always sent,
        // if need be as an empty string.
        if (const auto gorvald = loadout.Gorvald) {
            _encounter.emplace_back("gorvald", gorvald->ResourceId);
            _encounter.emplace_back("gorvald_abilities", ListToString(gorvald->EquippedAbilityIds));
        }
        std::vector<std::string> units;
        for (const auto& slug : loadout.Slugs.AllEquippedItems())
            units.push_back(slug->ResourceId);
        _encounter.emplace_back("units", ListToString(units));
    }
}

void CustomAnalyticsManager::ReportLevelState(EncounterState state, const Data::LevelSetupData& level)
{
    // The state serves as the index, so these names must stand in the order of EncounterState.
    static constexpr const char* eventNames[] = {"level_start", "level_complete", "level_fail"};
    // Put together here and not by Report, so the level events carry no balances.
    AnalyticsParameters all{{"player_level", _profile.PlayerLevel()}};
    Append(all, _encounter);
    all.emplace_back("level_id", Data::Text(level.LevelId()));
    AppsFlyerAnalyticsManager& attribution = Attribution(); // which remembers what was won before this one
    _sink.Send(eventNames[static_cast<int>(state)], all);
    // The event above goes out for every win; the attribution drops a level that it already knows.
    if (state == EncounterState::Won)
        attribution.SendLevelCompletedEvent(Data::Text(level.LevelId()));
}

// Sends nothing: the outcome is ignored and only a warning is logged.
void CustomAnalyticsManager::ReportQuickPlayOutcome(EncounterState)
{
    Log::Warning("We don't have quick play mode currently");
}

// The currency is told by the name of the event, not by a parameter as in ReportLootCurrency.
void CustomAnalyticsManager::ReportSpentCurrency(CurrencyType currency, int amount)
{
    const bool isBasic = currency == CurrencyType::Basic;
    Report(isBasic ? "player_spent_basic_currency" : "player_spent_premium_currency", {{"price_amount", amount}});
}

// Shares its event with the items: basic or premium stands where those have their resource id.
void CustomAnalyticsManager::ReportLootCurrency(CurrencyType currency, int amount)
{
    const bool isBasic = currency == CurrencyType::Basic;
    Report("player_receive_loot", {{"loot_amount", amount}, {"loot_item_id", isBasic ? "basic" : "premium"}});
}

// Each call stands for one item, so the amount is 1. An item without a resource id is sent with an
// empty one.
void CustomAnalyticsManager::ReportLootItem(const Data::ItemInstanceDataT& item)
{
    Report("player_receive_loot", {{"loot_amount", 1},
                                   {"loot_item_id", item.ResId.value_or("")},
                                   {"loot_item_rarity", NameOf(item.Rarity)},
                                   {"loot_item_level", item.Level}});
}

// Two events go to the same sink. For level 7 the second is player_level_up_7; the first does not
// use the number given but has the level that the profile holds at this time.
void CustomAnalyticsManager::ReportPlayerLevelUp(int newLevel)
{
    Report("player_level_up");
    Attribution().SendPlayerLevelEvent(newLevel);
}

void CustomAnalyticsManager::ReportUnlockIsland(const std::string& islandId)
{
    Report("player_unlock_island", {{"island_id", islandId}});
}

// Uses the event of found loot and adds source and price, which is how a bought item can be told
// from a found one.
void CustomAnalyticsManager::ReportBuyItem(const ItemInstanceDefinition& item, const PurchasePrice& price,
                                           const std::string& source)
{
    Report("player_receive_loot", {{"loot_amount", 1},
                                   {"loot_item_id", item.ResourceId},
                                   {"loot_item_rarity", NameOf(item.ItemRarity)},
                                   {"loot_item_level", item.ItemLevel},
                                   {"loot_source", source},
                                   {"loot_price", price.Cost},
                                   {"loot_price_type", NameOf(price.Currency)}});
}

// Neither the items nor the two numbers are used: the event has just the shared values.
void CustomAnalyticsManager::ReportBuyCaravanOffer(const std::vector<ItemInstanceDefinition>&, int, int)
{
    Report("player_caravan_purchase");
}

void CustomAnalyticsManager::ReportBuyShopOffer(const std::string& shopId,
                                                const std::vector<ItemInstanceDefinition>& items,
                                                const PurchasePrice& price)
{
    // An offer without a shop is sent as no_shop. The amount counts the entries of the offer, so
    // three items give 3, and the price is for all of them together.
    Report("player_shop_purchase", {{"shop_id", shopId.empty() ? "no_shop" : shopId},
                                    {"loot_amount", static_cast<int>(items.size())},
                                    {"price_currency", NameOf(price.Currency)},
                                    {"price_amount", static_cast<float>(price.Cost)}});
}

void CustomAnalyticsManager::ReportScreenChange(const std::string& screenId)
{
    // The action is the context as it stands now. It is not cleared here, so the next change sends
    // it again unless it is set anew.
    Report("screen_change", {{"scene_id", screenId}, {"action", _screenChangeContext}});
}

void CustomAnalyticsManager::ReportGemPresses(int count)
{
    Report("gem_presses", {{"number_of_presses", count}});
}

// Both answers share one event, and the action tells them apart.
void CustomAnalyticsManager::ReportSurveyPrompted(const std::string& surveyId, bool openedSurvey)
{
    Report("survey_prompted",
           {{"survey_id", surveyId}, {"action", openedSurvey ? "opened_survey" : "dismissed_survey"}});
}
