#include "data/DataInterp.h"
#include "data/Record.h"

#include <gtest/gtest.h>

using namespace Data;

namespace
{
Record<WorkerAgentData> WithHealth(const std::vector<ScaledIntValue>& points)
{
    flatbuffers::FlatBufferBuilder builder;
    const auto health = builder.CreateVectorOfStructs(points);
    WorkerAgentDataBuilder worker(builder);
    worker.add_SHealth(health);
    return Finish(builder, worker.Finish());
}

Record<DefenseTowerUpgradeNodeData> WithDamage()
{
    flatbuffers::FlatBufferBuilder builder;
    const std::vector points = {CreateScaledDamageValue(builder, 1, CreateDamageData(builder, 10, 0)),
                                CreateScaledDamageValue(builder, 3, CreateDamageData(builder, 20, 5))};
    return Finish(builder, CreateDefenseTowerUpgradeNodeData(builder, 0, 0, DefenseTowerUpgradeType{}, 0, 0,
                                                             builder.CreateVector(points)));
}
} // namespace

TEST(DataInterp, GoesInStraightLinesFromPointToPoint)
{
    struct Case {
        std::vector<ScaledIntValue> Points;
        int Level, Value;
    };
    const std::vector<Case> cases = {
        {{}, 4, 1}, // the constant
        {{{5, 7}}, 1, 7},
        {{{5, 7}}, 9, 7},
        {{{1, 100}, {10, 1000}}, 0, 100},
        {{{1, 100}, {10, 1000}}, 4, 399}, // a third is a little less in the battle's numbers
        {{{1, 100}, {10, 1000}}, 15, 1000},
        {{{1, 10}, {4, 20}}, 2, 13},
        {{{1, 10}, {4, 20}}, 3, 16},
        {{{1, 20}, {4, 10}}, 2, 16},
        {{{1, 0}, {3, 8}, {5, 0}}, 3, 8},
        {{{1, 0}, {3, 8}, {5, 0}}, 4, 4},
    };
    for (const Case& c : cases)
        EXPECT_EQ(DataInterp::LinearInt(c.Level, 1, WithHealth(c.Points)->SHealth()), c.Value)
            << c.Points.size() << " points at level " << c.Level;
}

TEST(DataInterp, TreatsEachKindOfDamageByItself)
{
    const QvSim::Damage damage = DataInterp::LinearDamage(2, nullptr, WithDamage()->SDamage());
    EXPECT_EQ(damage, QvSim::Damage(15, 2, 0, 0, 0, 0));
    EXPECT_TRUE(DataInterp::LinearDamage(2, nullptr, nullptr).IsZero());
}

TEST(Damage, IsResistedAndDefendedAgainst)
{
    const QvSim::DamageMultiplier resistance =
        QvSim::Damage(100, -100, 50, 0, 0, 10).ConvertResistanceToDamageMultiplier();
    QvSim::Damage damage(10, 10, 1, -3, 3, 10);
    damage.ApplyResistances(resistance);
    EXPECT_EQ(damage, QvSim::Damage(3, 18, 1, 0, 3, 9)); // a quarter to seven quarters, at least 1 of what was there
    damage.ApplyDefense(2);
    EXPECT_EQ(damage, QvSim::Damage(1, 16, 1, 0, 1, 9));
}
