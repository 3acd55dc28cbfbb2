/*
 * Makes items from the small library of ItemTest and checks their stats, their way to and from
 * storage, and what happens to ids that are no longer known. Most tests build a stored item with
 * Stored, pass it to the factory and look at the resulting instance. The remaining ones cover the
 * rolling of attribute values, the choice of abilities by level, and the collection that reports
 * additions and removals.
 */
#include "items/TestItems.h"

#include "base/Log.h"
#include "items/generation/GorvaldAbilityGenerator.h"
#include "items/instances/ItemInstanceCollection.h"
#include "schema/design_generated.h"

#include <set>

namespace
{
using Items = ItemTest;
}

TEST_F(Items, HaveTheStatsOfTheirEffectiveLevel)
{
    struct Case {
        Data::ItemRarityType Rarity;
        int Level;
        int Health;
    };
    // Health rises by 25 a level between the records for level 1 and level 5, and rarity lifts the
    // level that is looked up. Uncommon 3 and Elite 2 both count as level 4, so 100 + 3 * 25 =
    // 175. Results are held within the records: Legendary 3 stops at 200 and level 0 gets 100.
    for (const Case c : {Case{Normal, 1, 100},
                         {Normal, 3, 150},
                         {Uncommon, 3, 175},
                         {Elite, 2, 175},
                         {Legendary, 3, 200},
                         {Legendary, 9, 200},
                         {Normal, 0, 100}}) {
        const auto slug = Factory.TryCreateSlug({.ItemRarity = c.Rarity, .ItemLevel = c.Level, .ResourceId = "dart"});
        EXPECT_EQ(slug->SelfStats.MaxHealth.CombinedValue(), c.Health) << c.Level;
        // The item keeps its own level; only the lookup of stats uses the raised one.
        EXPECT_EQ(slug->SLevel, c.Level);
        // The range of 2 is extended by the collision radius of 0.25.
        EXPECT_EQ(slug->SelfStats.AttackRange.CombinedValue(), Fixed(2.25));
    }
}

TEST_F(Items, AreChangedByTheirOwnAffixesButForBuildings)
{
    // Only hearty adds health to its own item, 50% of 100; leading aims at the attack of all
    // units.
    EXPECT_EQ(Factory.TryCreateSlug(Stored(Unit, "dart", {"hearty", "leading"}))->SelfStats.MaxHealth.CombinedValue(),
              150);
    // Two bonuses on the same stat are added before they are applied: 50% + 50% gives 200, not
    // 225.
    EXPECT_EQ(Factory.TryCreateSlug(Stored(Unit, "dart", {"hearty", "hearty"}))->SelfStats.MaxHealth.CombinedValue(),
              200);
    // The affix would double the health to 1000, but a building stays at the 500 of its record.
    EXPECT_EQ(Factory.TryCreateBuilding(Stored(Building, "wall", {"thick"}))->SelfStats.MaxHealth.CombinedValue(), 500);
}

TEST_F(Items, ComeBackFromStorageAsTheyWere)
{
    const Data::ItemInstanceDataT stored = Stored(Unit, "dart", {"hearty", "lucky"});
    const ItemInstanceDefinition item = Factory.TryCreateSlug(stored)->ItemDef;
    // Name and cost are not part of the stored data; they are filled in from the unit's record.
    EXPECT_EQ(item.ItemName, "Dart");
    EXPECT_EQ(item.EnergyCost, 7);
    // Comparing the serialized bytes covers the whole stored form at once, including fields added
    // later.
    EXPECT_EQ(Data::SerializeToBinary(item.ToItemInstanceData()), Data::SerializeToBinary(stored));

    EXPECT_EQ(Factory.TryCreateBuilding(Stored(Building, "wall", {}, {"slug_1", "slug_2"}))->EquippedSlugIds,
              (std::vector<std::string>{"slug_1", "slug_2"}));
    EXPECT_EQ(Factory.TryCreateGorvald(Stored(Gorvald, "boots", {}, {"jam"}))->EquippedAbilityIds,
              std::vector<std::string>{"jam"});
}

TEST_F(Items, SurviveWhatTheGameNoLongerHas)
{
    const std::uint64_t start = Log::Position();
    // An unknown affix is dropped with a warning and the item lives on with the rest, while an
    // unknown item gives null and an error. The log position is taken first so that only these two
    // lines are compared.
    EXPECT_EQ(Factory.TryCreateSlug(Stored(Unit, "dart", {"forgotten", "hearty"}))->ItemDef.Affixes.size(), 1u);
    EXPECT_EQ(Factory.TryCreateSlug(Stored(Unit, "dodo")), nullptr);
    const std::vector<Log::Line> expected{
        {Log::Level::Warning, "Failed to create affix instance from serialized data: forgotten"},
        {Log::Level::Error, "Failed to create unit item: dodo"}};
    EXPECT_EQ(Log::Since(start), expected);
}

TEST_F(Items, RollBetterValuesWithBetterQuality)
{
    const ItemAttributeRange range{.MinValue = 10, .MaxValue = 20};
    std::vector<int> values;
    for (int quality = 0; quality <= 11; ++quality)
        values.push_back(ItemAttributeInstance::Roll(range, quality).Value);
    // Qualities 0 and 1 give the minimum, 10 and above the maximum. In between the value never
    // falls, though its steps are uneven.
    EXPECT_EQ(values, (std::vector{10, 10, 11, 13, 13, 15, 16, 16, 18, 18, 20, 20}));
}

TEST_F(Items, OfLowGorvaldsHaveNoAbilitiesOfHighOnes)
{
    const GorvaldAbilityGenerator generator(Library);
    std::set<std::string> low, high;
    for (int i = 0; i < 50; ++i) {
        for (const std::string& id : generator.GenerateAbilitiesForGorvald("boots", 3))
            low.insert(id);
        for (const std::string& id : generator.GenerateAbilitiesForGorvald("boots", 4))
            high.insert(id);
    }
    // The pool of boots opens rain and nap at level 1 and jam at level 4. Fifty rounds make it
    // very unlikely that an ability which can come is missed.
    EXPECT_EQ(low, (std::set<std::string>{"nap", "rain"}));
    EXPECT_EQ(high, (std::set<std::string>{"jam", "nap", "rain"}));
}

TEST_F(Items, AreKeptInCollectionsThatTellWhatComesAndGoes)
{
    ItemInstanceCollection slugs(Unit);
    std::vector<std::pair<char, const IItemInstance*>> heard;
    slugs.OnItemAdded().Subscribe([&](const auto& item) { heard.emplace_back('+', item.get()); });
    slugs.OnItemRemoved().Subscribe([&](const auto& item) { heard.emplace_back('-', item.get()); });
    const std::shared_ptr<IItemInstance> dart = Factory.TryCreateSlug(Stored(Unit, "dart"));
    // This one has the same instance id as the first dart but is another object, and the
    // collection must tell them apart.
    const std::shared_ptr<IItemInstance> stranger = Factory.TryCreateSlug(Stored(Unit, "dart"));

    slugs.AddItem(dart);
    slugs.AddItem(dart);
    slugs.RemoveItem(stranger);
    slugs.RemoveItem(dart);
    // The dart went in twice, the stranger matched no entry, and removing the dart took out one of
    // the two. Listeners hear of every call, even of the removal that found nothing.
    EXPECT_EQ(slugs.AllItems(), std::vector{dart});
    const decltype(heard) expected{{'+', dart.get()}, {'+', dart.get()}, {'-', stranger.get()}, {'-', dart.get()}};
    EXPECT_EQ(heard, expected);
}
