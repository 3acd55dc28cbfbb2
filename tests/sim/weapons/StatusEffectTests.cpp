/*
 * Puts status effects on a small holder and checks how they combine, how long they last and in
 * which order they act. Helpers build the elements and effects, and a test adds them to
 * AppliedStatusEffects under a source reference. Stat changes then reach the holder's attack,
 * while damage and the added and removed callbacks append to one log string. Time passes only
 * through Update.
 */
#include "schema/design_generated.h"
#include "sim/effects/AppliedStatusEffects.h"
#include "sim/stats/SlugStats.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
using Combine = StatusEffectElementCombineType;

// Somebody with an attack of 100, who writes down what happens to him.
class Holder final : public IStatusEffectable
{
public:
    // The callbacks capture this, so a Holder has to stay at one address while its Effects can
    // still call them.
    Holder()
    {
        Stats.Attack.SetBaseValue(100);
        Effects.OnAdded = [this](const StatusEffect& effect) { Log += "+" + effect.Data->ResId; };
        Effects.OnRemoved = [this](const StatusEffect& effect) { Log += "-" + effect.Data->ResId; };
    }
    void TakeStatusEffectDamage(const Damage& damage, EntityRef) override { Log += std::to_string(damage.Fire); }
    StatModHandle TryAddStatMod(const IStatMod& mod) override { return Stats.TryAddStatMod(mod); }

    SlugStats Stats;
    AppliedStatusEffects Effects{*this};
    std::string Log;
};

// The mod is written to a FlatBuffer and read back. The data pointer leads into the builder's
// memory, so the element must be built before the function returns.
StatusEffectElementDI AttackTimes(double factor, const char* group, Combine combine)
{
    flatbuffers::FlatBufferBuilder builder;
    builder.Finish(Data::CreateElementStatModData(builder, StatType::Attack, StatFunctionType::Multiply,
                                                  static_cast<float>(factor)));
    const auto* data = flatbuffers::GetRoot<Data::ElementStatModData>(builder.GetBufferPointer());
    return {group, combine, StatModElementDI(*data, 1)};
}

StatusEffectElementDI Burn(double seconds, int damage, const char* group = "", Combine combine = {})
{
    return {group, combine, HealthOverTimeElementDI{Fixed(seconds), {Damage(0, damage, 0, 0, 0, 0), {}}}};
}

StatusEffectDI Effect(const char* name, std::vector<StatusEffectElementDI> elements)
{
    flatbuffers::FlatBufferBuilder builder;
    const std::vector<flatbuffers::Offset<Data::StatusEffectElementWrapper>> none;
    builder.Finish(Data::CreateStatusEffectDataDirect(builder, name, {}, &none));
    StatusEffectDI effect(*flatbuffers::GetRoot<Data::StatusEffectData>(builder.GetBufferPointer()), 1);
    effect.Elements = std::move(elements);
    return effect;
}

const EntityRef First(10, 0, 1);
const EntityRef Second(10, 0, 2);
const EntityRef Third(10, 0, 3);
const Fixed Frame(0.5);
} // namespace

// Multipliers of 0.5 and 0.8 act on an attack of 100: stacked they give 100 * 0.5 * 0.8 = 40, the
// highest alone gives 80 and the lowest alone 50.
TEST(StatusEffects, ElementsOfOneGroupCombineAsTheFirstOfThemSays)
{
    struct Case {
        Combine Combine;
        int Both;
        int WithoutFirst;
    };
    for (const Case c : {Case{Combine::Stack, 40, 80}, Case{Combine::Highest, 80, 80}, Case{Combine::Lowest, 50, 80},
                         Case{Combine::Latest, 100, 100}}) {
        Holder holder;
        const StatusEffectDI half = Effect("half", {AttackTimes(0.5, "slow", c.Combine)});
        // This one says Stack in every case, so a result other than 40 shows that the first
        // element's rule was taken.
        const StatusEffectDI most = Effect("most", {AttackTimes(0.8, "slow", Combine::Stack)});
        holder.Effects.Add(First, half, 1, 0);
        holder.Effects.Add(Second, most, 1, 0);
        EXPECT_NEAR(holder.Stats.Attack.CombinedValue(), c.Both, 1);
        holder.Effects.Remove(First);
        EXPECT_NEAR(holder.Stats.Attack.CombinedValue(), c.WithoutFirst, 1);
        holder.Effects.Clear();
        EXPECT_EQ(holder.Stats.Attack.CombinedValue(), 100);
    }
}

TEST(StatusEffects, OfEquallyStrongOnesTheLowestIsTheFirstAndTheHighestTheLast)
{
    for (const auto& [combine, active] : {std::pair{Combine::Lowest, 0}, std::pair{Combine::Highest, 1}}) {
        Holder holder;
        const StatusEffectDI effect = Effect("same", {AttackTimes(0.5, "slow", combine)});
        // A braced list is evaluated from left to right, so the effect of First is the older one.
        const StatusEffect* effects[] = {holder.Effects.Add(First, effect, 1, 0),
                                         holder.Effects.Add(Second, effect, 1, 0)};
        EXPECT_TRUE(effects[active]->HasActiveElements());
        EXPECT_FALSE(effects[1 - active]->HasActiveElements());
    }
}

// The second Add comes from the same source while its effect still runs: it returns null, and the
// attack stays at 50 instead of falling to 25. The lifetime of 1 counts from the first Add, so the
// second half-second Update ends it.
TEST(StatusEffects, OneSourceHasOneEffectWhichItsHitsDoNotProlong)
{
    Holder holder;
    const StatusEffectDI slow = Effect("s", {AttackTimes(0.5, "", {})});
    holder.Effects.Add(First, slow, 1, 0);
    holder.Effects.Update(Frame);
    EXPECT_EQ(holder.Effects.Add(First, slow, 1, 0), nullptr);
    EXPECT_EQ(holder.Stats.Attack.CombinedValue(), 50);
    holder.Effects.Update(Frame);
    EXPECT_EQ(holder.Log, "+s-s");
    EXPECT_EQ(holder.Stats.Attack.CombinedValue(), 100);
}

TEST(StatusEffects, LingerOnlyWhileNobodyKeepsThemAlive)
{
    Holder holder;
    const StatusEffectDI burn = Effect("b", {});
    holder.Effects.Add(First, burn, 1, 0)->KeepAlive = true;
    for (const bool isInside : {true, false, true, true}) {
        // KeepAlive holds for one Update and has to be set again before the next. The false turn
        // uses up 0.5 of the 1 second, the true turns use nothing, and the Update after the loop
        // gets no new flag.
        holder.Effects.TryGetEffect(First)->KeepAlive = isInside;
        holder.Effects.Update(Frame);
        EXPECT_TRUE(holder.Effects.HasEffect(First));
    }
    holder.Effects.Update(Frame); // the second half of its second
    EXPECT_FALSE(holder.Effects.HasEffect(First));
}

TEST(StatusEffects, DamageOverTimeCarriesTheRestOfAPeriodOver)
{
    Holder holder;
    const StatusEffectDI burn = Effect("b", {Burn(1, 7)});
    holder.Effects.Add(First, burn, 100, 0);
    holder.Log.clear();
    // A dot closes each update of 0.375 seconds. The third reaches 1.125 and burns, leaving 0.125;
    // the sixth reaches 1.25 and leaves 0.25; the eighth lands on 1 exactly.
    for (int update = 1; update <= 8; ++update) {
        holder.Effects.Update(Fixed(0.375));
        holder.Log += '.';
    }
    EXPECT_EQ(holder.Log, "..7...7..7.");
}

// Places that were freed are filled again, the last one first; the order of the places is the order of all that
// happens.
TEST(StatusEffects, ActInTheOrderOfTheirPlaces)
{
    Holder holder;
    const StatusEffectDI a = Effect("a", {Burn(0.5, 1, "x")});
    const StatusEffectDI b = Effect("b", {Burn(0.5, 2, "y")});
    const StatusEffectDI c = Effect("c", {Burn(0.5, 3)});
    holder.Effects.Add(First, a, 10, 0);
    holder.Effects.Add(Second, b, 10, 0);
    holder.Effects.Update(Frame);
    // This frees the first place, which c then takes, while b stays in the second. So the next
    // update logs 3 before 2, and Clear removes c before b.
    holder.Effects.Remove(First);
    holder.Effects.Add(Third, c, 10, 0);
    holder.Effects.Update(Frame);
    holder.Effects.Clear();
    EXPECT_EQ(holder.Log, "+a+b12-a+c32-c-b");
}
