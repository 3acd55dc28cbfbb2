#include "sim/weapons/Arsenal.h"

#include "sim/events/SlugEvents.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/managers/EffectDispenserManager.h"
#include "sim/managers/WorkerAgentManager.h"

using namespace QvSim;

class EffectDispenserTest : public Arsenal
{
protected:
    EffectDispenser& Drop(double duration, double linger)
    {
        _kind = AreaEffectDispenserDI::TryCreate(
            *FromJson<Data::EffectDispenserData>(
                "EffectDispenserData",
                R"({"ResId": "pool", "Radius": 2, "Targets": {},
                "DurationSeconds": )" +
                    std::to_string(duration) + R"(, "EffectLingerSeconds": )" + std::to_string(linger) +
                    R"(, "Effect": {"ResId": "wet", "Elements": [{"Element_type": "ElementHealthOverTimeData",
                "Element": {"RepeatSeconds": 1, "Damage": {"BaseValue": {"Fire": 1}, "Multiplier": {}}}}]}})"),
            1, Effects);
        return *World().Managers.EffectDispensers->SpawnDispenser(*_kind, 1, {20, 6}, 0);
    }
    // For how many frames a slug has the effect, when it stands in the area from one frame to another.
    int FramesWithEffect(EntityRef source, int enters, int leaves)
    {
        UnitAgent& slug = PutDummy(*Right, 30, 6);
        int count = 0;
        for (int frame = 1; frame <= 60; ++frame) {
            slug.Position.X = frame >= enters && frame < leaves ? 20 : 30;
            Step(0.125, 1);
            count += slug.StatusEffects.HasEffect(source);
        }
        return count;
    }

private:
    std::optional<AreaEffectDispenserDI> _kind;
};

TEST_F(EffectDispenserTest, WithoutDurationServesItsAreaOnce)
{
    Start();
    const EntityRef source = Drop(0, 1).Ref;
    UnitAgent& friendly = PutDummy(*Left, 20, 6);
    UnitAgent& outside = PutDummy(*Right, 23, 6);
    EXPECT_EQ(FramesWithEffect(source, 1, 2), 7) << "the effect's first update is in the same frame";
    EXPECT_FALSE(friendly.StatusEffects.HasEffect(source));
    EXPECT_FALSE(outside.StatusEffects.HasEffect(source));
    EXPECT_EQ(World().Get<EffectDispenser>(source), nullptr);
    EXPECT_EQ(Count(SimEventType::EffectDispenserExpired), 0);
}

TEST_F(EffectDispenserTest, KeepsItsEffectAliveOnThoseInside)
{
    struct Case {
        const char* Name;
        int Enters;
        int Leaves;
        int Frames;
    };
    for (const Case& c : {
             Case{"stays: until a second after the last frame of the area", 1, 60, 16 + 7},
             Case{"walks through: a second longer than it was inside", 3, 6, 3 + 7},
             Case{"comes too late", 17, 60, 0},
         }) {
        Start();
        const EntityRef source = Drop(2, 1).Ref;
        EXPECT_EQ(FramesWithEffect(source, c.Enters, c.Leaves), c.Frames) << c.Name;
        EXPECT_EQ(Count(SimEventType::EffectDispenserExpired), 1);
    }
}

TEST_F(EffectDispenserTest, HurtsAWorkerThatCarriesItsEffect)
{
    Start();
    const EffectDispenser& pool = Drop(3, 1);
    WorkerAgentDI kind;
    kind.Health = 3;
    WorkerAgent& worker = *World().Managers.Workers->SpawnWorker(kind, *Right);
    worker.StatusEffects.Add(pool.Handle(), pool.DispenserData->StatusEffect, 5, 0);
    Step(1, 2);
    EXPECT_EQ(worker.Body.Health, 1);
}

TEST_F(EffectDispenserTest, IsNamedByTheDamageThatItDoes)
{
    Start();
    const EntityRef source = Drop(3, 1).Ref;
    UnitAgent& slug = PutDummy(*Right, 20, 6);
    slug.TakeDamage(Damage(1, 0, 0, 0, 0, 0)); // somebody else's
    Step(0.125, 16);
    std::vector<EntityRef> areas;
    for (const SimEvent* event : World().Events.AllEvents())
        if (const auto* hit = event->As<SlugHealthChangedEvent>())
            areas.push_back(hit->Area);
    ASSERT_GE(areas.size(), 2u);
    EXPECT_EQ(areas.front(), EntityRef());
    EXPECT_EQ(areas.back(), source);
}
