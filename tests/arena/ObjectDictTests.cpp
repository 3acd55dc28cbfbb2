#include "arena/battle/ArenaObjectDict.h"
#include "engine/scene/Scene.h"
#include "sim/entities/EntityRef.h"
#include <gtest/gtest.h>

namespace
{
struct Thing {
    QvSim::EntityRef Ref;
    FixedVector2 Position;
};
struct ThingView final : Component {
    std::uint64_t Id = 0;
};

struct Views : testing::Test {
    ArenaObjectDict<Thing, ThingView> Dict{"ThingView",
                                           [this](const Thing& thing) -> ThingView* {
                                               if (thing.Ref.GlobalId == 0)
                                                   return nullptr;
                                               ThingView& view = Scene.AddObject("Thing").Add<ThingView>();
                                               view.Id = thing.Ref.GlobalId;
                                               return &view;
                                           },
                                           [](ThingView& view) { view.Object().Destroy(); }};
    void Add(std::uint64_t id, int x) { Dict.Spawn({QvSim::EntityRef(id), {x, 0}}, true); }
    std::uint64_t Nearest(float x, float maxDistance) const
    {
        const ThingView* view = Dict.TryGetNearest({x, 0, 0}, maxDistance);
        return view ? view->Id : 0;
    }

    Hooks Hooks;
    Scene Scene{"Test", Hooks, nullptr};
};
} // namespace

TEST_F(Views, AreFoundByNearnessInTheirOrder)
{
    EXPECT_EQ(Nearest(0, 100), 0u);
    Add(5, 2);
    Add(3, 4);
    Add(9, 10);
    struct Case {
        float X, MaxDistance;
        std::uint64_t Expected;
    };
    for (const Case& c : {Case{3, 100, 5}, Case{4.5f, 100, 3}, Case{0, 2, 5}, Case{0, 1.9f, 0}, Case{20, 100, 9}})
        EXPECT_EQ(Nearest(c.X, c.MaxDistance), c.Expected) << c.X;
    const auto* first = Dict.TryGetFirstConditional([](const ThingView& view) { return view.Id != 5; });
    EXPECT_EQ(first->Id, 3u);
}

TEST_F(Views, AreGoneOnceEnded)
{
    Add(5, 2);
    Add(6, 2);
    Add(7, 2);
    Dict.TryGet(6)->Object().Destroy(); // by itself
    EXPECT_EQ(Dict.TryGet(6), nullptr);
    EXPECT_EQ(Dict.All().size(), 2u);
    Dict.DestroyAllBut([](std::uint64_t id) { return id == 7; });
    EXPECT_EQ(Dict.All(), std::vector{Dict.TryGet(7)});

    const std::uint64_t position = Log::Position();
    Dict.Destroy(5);
    Dict.Spawn({}, true);
    ASSERT_EQ(Log::Since(position).size(), 2u);
    EXPECT_EQ(Log::Since(position)[0].Text, "Could not find arena object with ID: 5");
    EXPECT_EQ(Log::Since(position)[1].Text, "Failed to construct ThingView");
}
