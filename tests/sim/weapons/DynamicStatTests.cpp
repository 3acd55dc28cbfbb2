#include "sim/stats/SlugStats.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
constexpr auto Add = StatFunctionType::Add;
constexpr auto Multiply = StatFunctionType::Multiply;

IStatMod Mod(StatType stat, StatFunctionType function, double value)
{
    IStatMod mod;
    mod.Stat = stat;
    mod.Function = function;
    mod.FixValue = Fixed(value);
    return mod;
}
} // namespace

TEST(DynamicStat, MultipliesBeforeItAdds)
{
    struct Case {
        int Base;
        std::vector<StatMod<Fixed>> Mods;
        double Exact;
        int Whole;
    };
    for (const Case& c : {
             Case{10, {{Add, Fixed(2)}, {Multiply, Fixed(1.5)}}, 17, 17},
             Case{10, {{Multiply, Fixed(1.25)}}, 12.5, 12},
             Case{-3, {{Multiply, Fixed(1.5)}}, -4.5, -4},
             Case{0, {{Add, Fixed(0.75)}}, 0.75, 0},
             Case{7, {}, 7, 7},
         }) {
        FixDynamicStat exact(StatType::MoveSpeed);
        RoundedIntDynamicStat whole(StatType::Attack);
        exact.SetBaseValue(c.Base);
        whole.SetBaseValue(c.Base);
        for (const StatMod<Fixed>& mod : c.Mods) {
            EXPECT_TRUE(exact.TryAddMod(mod));
            EXPECT_TRUE(whole.TryAddMod(mod));
        }
        EXPECT_EQ(exact.CombinedValue(), Fixed(c.Exact));
        EXPECT_EQ(whole.CombinedValue(), c.Whole);
    }
}

TEST(DynamicStat, TakesSixteenChangesAndRemovesEachByItsHandle)
{
    FixDynamicStat stat(StatType::Attack);
    std::vector<StatModHandle> handles;
    for (int i = 0; i < 16; ++i)
        handles.push_back(stat.TryAddMod({Add, Fixed(1 << i % 8)}));
    EXPECT_FALSE(stat.TryAddMod({Add, 1}));
    EXPECT_EQ(stat.CombinedValue(), 510);

    StatModHandle copy = handles[3];
    handles[3].Remove();
    copy.Remove(); // names nothing any more
    EXPECT_EQ(stat.CombinedValue(), 502);
    EXPECT_TRUE(stat.TryAddMod({Add, 100}));
    EXPECT_EQ(stat.CombinedValue(), 602);

    for (StatModHandle& handle : handles)
        handle.Remove();
    EXPECT_EQ(stat.CombinedValue(), 100);
}

TEST(DynamicStat, RemovingAChangeMovesTheLastIntoItsPlace)
{
    StatModList<Fixed> mods;
    const auto a = mods.TryAdd({Multiply, 1});
    const auto b = mods.TryAdd({Multiply, 2});
    const auto c = mods.TryAdd({Multiply, 3});
    EXPECT_EQ((std::vector{a, b, c}), (std::vector<std::uint8_t>{1, 2, 3}));
    mods.Remove(a);
    EXPECT_EQ(mods[0].Value, 3);
    EXPECT_EQ(mods[1].Value, 2);
    EXPECT_EQ(mods.TryAdd({Multiply, 4}), a);
    mods.Remove(c);
    EXPECT_EQ(mods[0].Value, 4);
    EXPECT_EQ(mods.Count(), 2);
}

TEST(DynamicStat, StartsFromTheWholeResultOfAnotherWhenDistilled)
{
    FixDynamicStat item(StatType::Attack);
    item.SetBaseValue(10);
    item.TryAddMod({Multiply, Fixed(1.5)});

    FixDynamicStat slug(StatType::Attack);
    slug.TryAddMod({Add, 99});
    slug.ResetToDistilled(item);
    EXPECT_EQ(slug.CombinedValue(), 15);
    EXPECT_FALSE(slug.HasMods());

    StatModHandle upgrade = slug.TryAddMod({Multiply, 2});
    EXPECT_EQ(slug.CombinedValue(), 30);
    upgrade.Remove();
    EXPECT_EQ(slug.CombinedValue(), 15);
    slug.Clear();
    EXPECT_EQ(slug.CombinedValue(), 15);
    EXPECT_EQ(slug.BaseValue(), 0);
}

TEST(DynamicStat, ResistancesAddUpAndCannotBeMultiplied)
{
    ResistancesDynamicStat stat(StatType::Resistances);
    stat.SetBaseValue(DamageMultiplier::One);
    const auto fire = [](int percentage) { return Damage(0, percentage, 0, 0, 0, 0); };
    stat.TryAddMod({Add, fire(30)});
    stat.TryAddMod({Add, fire(20)});
    EXPECT_EQ(stat.CombinedValue().Fire, Fixed(0.5));
    EXPECT_EQ(stat.CombinedValue().Cold, 1);
    stat.TryAddMod({Add, fire(100)});
    EXPECT_EQ(stat.CombinedValue().Fire, Fixed(-0.5));

    EXPECT_FALSE(stat.TryAddMod(Mod(StatType::Resistances, Multiply, 2)));
    EXPECT_EQ(stat.Count(), 3);
}

TEST(DynamicStat, TellsThoseWhoListenToIt)
{
    SlugStats stats;
    std::vector<int> heard;
    stats.Attack.OnValueChanged.Subscribe([&heard](int value) { heard.push_back(value); });
    stats.Attack.SetBaseValue(4);
    StatModHandle bonus = stats.TryAddStatMod(Mod(StatType::Attack, Add, 3));
    bonus.Remove();
    SlugStats copy = stats;
    copy.Attack.SetBaseValue(9); // nobody listens to that one
    EXPECT_EQ(heard, (std::vector{4, 7, 4}));
}

TEST(DynamicStatBag, SendsChangesToTheStatTheyName)
{
    SlugStats stats;
    stats.Attack.SetBaseValue(4);
    EXPECT_TRUE(stats.TryAddStatMod(Mod(StatType::Attack, Add, 3)));
    EXPECT_FALSE(stats.TryAddStatMod(Mod(StatType::MagicFind, Add, 3)));
    EXPECT_EQ(stats.Attack.CombinedValue(), 7);
    EXPECT_EQ(stats.TryGetStat<RoundedIntDynamicStat>(StatType::Attack), &stats.Attack);
    EXPECT_EQ(stats.TryGetStat<FixDynamicStat>(StatType::Attack), nullptr);
}

TEST(DynamicStatBag, CopiesKnowTheirOwnStats)
{
    SlugStats stats;
    stats.Attack.SetBaseValue(4);
    SlugStats copy = stats;
    copy.TryAddStatMod(Mod(StatType::Attack, Add, 3));
    EXPECT_EQ(copy.Attack.CombinedValue(), 7);
    EXPECT_EQ(stats.Attack.CombinedValue(), 4);

    SlugStats distilled;
    distilled.ResetToDistilled(copy);
    EXPECT_EQ(distilled.Attack.CombinedValue(), 7);
}
