/*
 * Gives tests a small library of their own, with numbers that are easy to calculate with, and a
 * factory that makes items from it. The constructor reads the records from JSON, checked against
 * the schema folder of the content, and the affixes from a CSV table. A test usually describes an
 * item with Stored and hands it to Factory. The library belongs to each test alone, so a test may
 * add to it freely.
 */
#pragma once
#include "data/ContentFolder.h"
#include "data/items/AffixTableParser.h"
#include "data/json/JsonRecords.h"
#include "items/instances/ItemInstanceFactory.h"
#include "schema/items_forms.h"

#include <gtest/gtest.h>

// A few records with round numbers, to make items of: one of each category.
class ItemTest : public testing::Test
{
protected:
    static constexpr auto Unit = Data::ItemCategoryType::Unit;
    static constexpr auto Gorvald = Data::ItemCategoryType::Gorvald;
    static constexpr auto Ability = Data::ItemCategoryType::GorvaldAbility;
    static constexpr auto Building = Data::ItemCategoryType::Building;
    static constexpr auto Normal = Data::ItemRarityType::Normal;
    static constexpr auto Uncommon = Data::ItemRarityType::Uncommon;
    static constexpr auto Elite = Data::ItemRarityType::Elite;
    static constexpr auto Legendary = Data::ItemRarityType::Legendary;

    ItemTest()
    {
        Data::JsonRecords json(Data::ContentFolder::FromEnvironment().SchemaFolder());
        // Health is given for levels 1 and 5 only, 25 apart per level, so that tests can see
        // values between and beyond the records. The attack stays at 10 throughout, so a change in
        // it can only come from an affix.
        Library.SlugAgents.Add("dart", json.Read<Data::UnitAgentData>("UnitAgentData", R"({
            "ResId": "dart", "Name": "Dart", "UnitCost": 7, "CollisionRadius": 0.25, "TowerData": {},
            "Stats": [{"Level": 1, "Health": 100, "Attack": 10, "Range": 2},
                      {"Level": 5, "Health": 200, "Attack": 10, "Range": 2}]})",
                                                                      "dart"));
        // There are two slots for three abilities, and jam is open only from level 4, so both the
        // number and the level limit can be tested.
        Library.Gorvalds.Add("boots", json.Read<Data::GorvaldData>("GorvaldData", R"({
            "ResId": "boots", "Slots": 2, "Stats": [{"Level": 1, "MaxHealth": 1000, "Offense": 10}],
            "AbilityPool": [{"MinRequiredLevel": 1, "Abilities": [{"Id": "rain", "Chance": 1}, {"Id": "nap", "Chance": 1}]},
                            {"MinRequiredLevel": 4, "Abilities": [{"Id": "jam", "Chance": 1}]}]})",
                                                                   "boots"));
        // The abilities differ only in their ids and share a cooldown of 20, which the affix brisk
        // halves.
        for (const std::string id : {"rain", "nap", "jam"})
            Library.GorvaldAbilities.Add(
                id, json.Read<Data::GorvaldAbilityData>("GorvaldAbilityData",
                                                        R"({"ResId": ")" + id + R"(", "CooldownSeconds": 20})", id));
        Library.DefenseTowers.Add("wall", json.Read<Data::DefenseTowerData>("DefenseTowerData", R"({
            "ResId": "wall", "Stats": [{"Level": 1, "Health": 500, "Range": 2}]})",
                                                                            "wall"));
        // In these rows the column for normal is empty, so none of the affixes can be rolled for a
        // Normal item; the three higher rarities are open. The affixes differ in whom they are
        // aimed at: the item itself, its parent, its children, all units or all. For an
        // EnhancedStat, min and max are percentages, for an AdditionalStat plain amounts.
        AffixTableParser::ParseCSVTable(
            Library.AffixTable,
            "id,category,weight,level,name,normal,uncommon,elite,legendary,type,target,stat,min,max,type\n"
            "hearty,Unit,1,1,Prefix,,1,1,1,EnhancedStat,Self,MaxHealth,10,50,\n"
            "leading,Unit,1,1,Prefix,,1,1,1,EnhancedStat,AllUnits,Attack,10,100,\n"
            "lucky,Unit,1,1,Suffix,,1,1,1,AdditionalStat,Self,MagicFind,5,5,\n"
            "big,Gorvald,1,1,Prefix,,1,1,1,EnhancedStat,All,MaxHealth,50,50,\n"
            "brisk,Gorvald,1,1,Prefix,,1,1,1,EnhancedStat,Children,Cooldown,-50,-50,\n"
            "fierce,GorvaldAbility,1,1,Prefix,,1,1,1,AdditionalStat,Parent,Offense,3,3,\n"
            "thick,Building,1,1,Prefix,,1,1,1,EnhancedStat,Self,MaxHealth,100,100,\n");
    }

    // An item as a save holds it, each affix at its best.
    static Data::ItemInstanceDataT Stored(Data::ItemCategoryType category, const std::string& resourceId,
                                          const std::vector<std::string>& affixIds = {},
                                          const std::vector<std::string>& childrenIds = {})
    {
        // The rarity is Normal so that it does not raise the level used for stats, and the factory
        // accepts affixes on it that could not be rolled. The instance id depends on the record
        // alone: two items of the same record share it unless a test changes it.
        Data::ItemInstanceDataT item{.Category = category,
                                     .Rarity = Normal,
                                     .Level = 1,
                                     .ResId = resourceId,
                                     .InstanceId = "my_" + resourceId,
                                     .Affixes = std::vector<Data::ItemAffixInstanceDataT>(),
                                     .ChildrenIds = childrenIds};
        // The list of affixes was set to an empty one above, so it is there to be added to. Each
        // affix in the table has one attribute and thus one quality, and 10 gives the maximum:
        // hearty gives 50, not 10.
        for (const std::string& id : affixIds)
            item.Affixes->push_back({.AffixId = id, .AttribQLevels = std::vector<std::uint8_t>{10}});
        return item;
    }

    Data::QvDataLibrary Library;
    // Declared after the library it is built on. The records are added only later, in the
    // constructor's body, and tests add more still; the factory finds them when it makes an item.
    ItemInstanceFactory Factory{Library};
};
