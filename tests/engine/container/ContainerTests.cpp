#include "base/Clock.h"
#include "engine/scene/Scenes.h"
#include <gtest/gtest.h>

namespace
{
std::string MessageOf(const std::function<void()>& action)
{
    try {
        action();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

struct ITimer {
    virtual ~ITimer() = default;
    virtual int Seconds() const = 0;
};
struct Timer final : ITimer {
    int Seconds() const override { return 90; }
};
struct Named {
    std::string Name;
};
struct Asker : Injectable {
    void Inject(Container& services) override
    {
        Got = services.Get<Named>().Name;
        ++Injections;
    }
    std::string Got;
    int Injections = 0;
};
} // namespace

TEST(Container, FindsAnObjectByEachOfItsTypes)
{
    Container services;
    services.Bind<Timer, ITimer>();
    services.Bind<std::string>("title").Value("Arena");
    Container inner(&services);
    EXPECT_EQ(static_cast<ITimer*>(&inner.Get<Timer>()), &inner.Get<ITimer>());
    EXPECT_EQ(inner.Get<std::string>("title"), "Arena");
    EXPECT_EQ(inner.Find<std::string>(), nullptr);

    inner.Bind<std::string>("title").Value("Menu");
    EXPECT_EQ(inner.Get<std::string>("title"), "Menu") << "the nearest binding wins";
    EXPECT_EQ(inner.GetAll<std::string>().size(), 2u);
}

TEST(Container, NamesWhatIsMissingAndWhoAsks)
{
    Container services;
    Asker asker;
    const std::string message = MessageOf([&] { services.Supply(asker); });
    EXPECT_NE(message.find("Named"), std::string::npos) << message;
    EXPECT_NE(message.find("Asker"), std::string::npos) << message;
    EXPECT_NE(MessageOf([&] { services.Get<int>("level"); }).find("'level'"), std::string::npos);
}

TEST(Container, MakesEagerOnesInOrderAndEndsTheLastMadeFirst)
{
    static std::string told;
    struct First final : Injectable {
        ~First() override { told += " -first"; }
        void Inject(Container& services) override
        {
            told += " first";
            services.Bind<int>().Eager().From([](Container&) {
                told += " late";
                return std::make_unique<int>(3);
            });
        }
    };
    struct NeedsFirst final : Injectable {
        ~NeedsFirst() override { told += " -second"; }
        void Inject(Container& services) override
        {
            services.Get<First>();
            told += " second";
        }
    };
    {
        Container services;
        services.Bind<NeedsFirst>().Eager();
        services.Bind<First>().Eager();
        services.Build();
        EXPECT_EQ(std::exchange(told, {}), " first second late");
    }
    EXPECT_EQ(std::exchange(told, {}), " -second -first");
}

namespace
{
struct Tower;
struct Right;
struct Left final : Component {
    void Inject(Container& services) override;
    Right* Other = nullptr;
};
struct Right final : Component {
    void Inject(Container& services) override { Other = &services.Get<Left>(); }
    void Awake() override { FoundAtWaking = Other && Other->Other == this; }
    Left* Other = nullptr;
    bool FoundAtWaking = false;
};
void Left::Inject(Container& services)
{
    Other = &services.Get<Right>();
}

struct TowerKind {
    int Range;
};
struct TowerView final : Component {
    void Inject(Container& services) override
    {
        Range = services.Get<TowerKind>().Range;
        Services = &services;
    }
    int Range = 0;
    Container* Services = nullptr;
};
struct TowerInstaller {
    TowerKind& Kind;
    void Install(Container& own) { own.Bind<TowerKind>().Instance(Kind); }
};

struct SceneServices : testing::Test {
    Clock Time{Clock::Run::Stepped};
    Container Outer;
    Scenes All{Outer, Time};
    const Template Tower{"Tower", [](SceneObject& tower) { tower.AddChild("View").Add<TowerView>(); }};
};
} // namespace

TEST_F(SceneServices, JoinComponentsInARing)
{
    Scene& scene = All.Open("Ring", [](Scene& made) {
        made.Services().Bind<Left>().OnNewObject("left");
        made.Services().Bind<Right>().OnNewObject("right").Eager();
    });
    EXPECT_TRUE(scene.Services().Get<Right>().FoundAtWaking);
    EXPECT_EQ(scene.Find("left")->Get<Left>()->Other, scene.Find("right")->Get<Right>());
}

TEST_F(SceneServices, SeeNothingThatWasGivenToWhoAsksForThem)
{
    struct Asking final : Component {
        void Inject(Container& services) override
        {
            EXPECT_EQ(services.Get<TowerKind>().Range, 4);
            EXPECT_EQ(services.Get<Named>().Name, "on its own");
        }
    };
    Scene& scene = All.Open("Arena", [](Scene& made) {
        made.Services().Bind<Named>().From([](Container& services) {
            return std::make_unique<Named>(services.Find<TowerKind>() ? "holds what ends soon" : "on its own");
        });
    });
    const Template asking{"Asking", [](SceneObject& object) { object.Add<Asking>(); }};
    EXPECT_TRUE(scene.Services().Instantiate<Asking>(asking, nullptr, TowerKind{4}));
}

TEST_F(SceneServices, AreNotHandedOutWhenTheirObjectIsGone)
{
    Scene& scene = All.Open("Arena", [](Scene& made) {
        TowerView& view = made.AddObject("view").AddWith<TowerView>([](TowerView&) {});
        made.Services().Bind<TowerView>().Instance(view);
        made.Services().Bind<TowerKind>().Value(TowerKind{3});
    });
    EXPECT_EQ(scene.Services().Get<TowerView>().Range, 3);
    scene.Find("view")->Destroy();
    EXPECT_NE(MessageOf([&] { scene.Services().Get<TowerView>(); }).find("TowerView"), std::string::npos);
}

TEST_F(SceneServices, MakeProductsFromTemplates)
{
    Scene& scene = All.Open("Arena", [this](Scene& made) {
        made.Services().BindFactory<TowerView, TowerKind>("plain").FromTemplate(Tower).Under("Towers");
        made.Services().BindFactory<TowerView, TowerKind&>("own").FromTemplate(Tower).With<TowerInstaller>();
    });
    Container& services = scene.Services();
    TowerView* plain = services.Get<Factory<TowerView, TowerKind>>("plain").Create({4});
    EXPECT_EQ(plain->Range, 4);
    EXPECT_EQ(plain->Object().Path(), "Towers/Tower/View");
    EXPECT_EQ(plain->Services, &services);

    TowerKind kind{9};
    TowerView* withOwn = services.Get<Factory<TowerView, TowerKind&>>("own").Create(kind);
    EXPECT_EQ(withOwn->Range, 9);
    EXPECT_EQ(&withOwn->Services->Get<TowerKind>(), &kind);
    EXPECT_EQ(&withOwn->Object().Services(), withOwn->Services);
    EXPECT_EQ(services.Find<TowerKind>(), nullptr) << "what was given is gone";

    EXPECT_THROW(services.Instantiate(Tower), std::logic_error);
    EXPECT_EQ(scene.Roots().size(), 2u) << "no half-made copy is left behind";
}

TEST_F(SceneServices, KeepItemsInPools)
{
    static std::string told;
    struct Item final : Component {
    };
    struct ItemPool final : Pool<Item, int> {
        void OnCreated(Item&) override { told += " created"; }
        void OnSpawned(Item&) override { told += " spawned"; }
        void Reinitialize(int value, Item&) override { told += " " + std::to_string(value); }
        void OnDespawned(Item&) override { told += " despawned"; }
        void OnDestroyed(Item& item) override { item.Object().Destroy(); }
    };
    Scene& scene = All.Open("Pool", [](Scene& made) {
        made.Services().BindPool<ItemPool>().FirstSize(2).FromNewObject("Item").Under("Items");
    });
    EXPECT_EQ(std::exchange(told, {}), " created created");
    auto& pool = scene.Services().Get<ItemPool>();
    Item& first = pool.Spawn(1);
    Item& second = pool.Spawn(2);
    pool.Spawn(3);
    EXPECT_EQ(std::exchange(told, {}), " spawned 1 spawned 2 created spawned 3");
    EXPECT_EQ(scene.Services().Get<IMemoryPool>().TotalCount(), 3);

    pool.Despawn(first);
    pool.Despawn(second);
    EXPECT_THROW(pool.Despawn(second), std::logic_error);
    EXPECT_EQ(&pool.Spawn(4), &second) << "the last one back goes out first";
    pool.Clear();
    EXPECT_EQ(pool.TotalCount(), 2);
    pool.Despawn(second);
    second.Object().Destroy();
    EXPECT_NE(&pool.Spawn(5), &second) << "what somebody has destroyed does not go out";
    EXPECT_EQ(pool.TotalCount(), 2);
    EXPECT_EQ(scene.Find("Items")->Children().size(), 2u);
}
