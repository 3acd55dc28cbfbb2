#include "base/Log.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "engine/framework/LifecycleFactory.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

namespace
{
using Lines = std::vector<std::string>;
Lines heard;
Lines Take()
{
    return std::exchange(heard, {});
}

template <bool OnlyEnabled>
class Banner final : public ConfigurableBehaviour<std::string, Banner<OnlyEnabled>>
{
public:
    using ConfigurableBehaviour<std::string, Banner>::ObserveAliveness;
    void Finish() { this->FinishCurrentLifecycleInternal(); }
    std::string Shown() const { return this->TryGetCurrentConfig() ? *this->TryGetCurrentConfig() : ""; }

private:
    bool RequiresEnabled() const override { return OnlyEnabled; }
    void DoInit() override { heard.push_back("init"); }
    void DoConfigure(const ConfigRequest<std::string>& request, const Lifecycle<Banner>& lifecycle) override
    {
        const std::string name = request.HasData() ? *request.TryGetConfigData() : "none";
        EXPECT_EQ(Shown(), request.HasData() ? name : "");
        heard.push_back(name);
        Disposable([name] { heard.push_back("-" + name); }).AddTo(lifecycle);
    }
};

struct FrameworkTest : testing::Test {
    FrameworkTest() { heard.clear(); }
    Hooks AllHooks;
    Scene Stage{"stage", AllHooks, nullptr};
};
} // namespace

TEST_F(FrameworkTest, ABehaviourIsConfiguredUntilItIsDestroyed)
{
    auto& banner = Stage.AddObject("banner").Add<Banner<false>>();
    Stage.Wake();
    banner.Configure(std::string("A"));
    EXPECT_EQ(Take(), (Lines{"init", "A"}));
    banner.Object().SetActive(false);
    banner.Configure(std::string("B"));
    EXPECT_EQ(Take(), (Lines{"-A", "B"}));
    banner.Finish();
    EXPECT_EQ(Take(), (Lines{"-B"}));
    EXPECT_EQ(banner.Shown(), "");
    banner.Configure(std::string("C"));
    banner.ObserveAliveness().Subscribe([] {},
                                        [](std::exception_ptr end) {
                                            EXPECT_THROW(std::rethrow_exception(end), Cancelled);
                                            const auto log = Log::Position();
                                            Log::Exception(end);
                                            heard.push_back(Log::Since(log).at(0).Text);
                                        });
    banner.Object().Destroy();
    banner.Configure(std::string("D"));
    EXPECT_EQ(Take(), (Lines{"C", "-C", "Behaviour 'banner' has been destroyed"}));
}

TEST_F(FrameworkTest, ABehaviourThatRequiresEnablingWaitsForIt)
{
    auto& banner = Stage.AddObject("banner").Add<Banner<true>>();
    banner.Object().SetActive(false);
    Stage.Wake();
    banner.Configure(std::string("A"));
    EXPECT_EQ(Take(), (Lines{"init"}));
    banner.Object().SetActive(true);
    EXPECT_EQ(Take(), (Lines{"A"}));
    banner.SetEnabled(false);
    EXPECT_EQ(Take(), (Lines{"-A", "none"}));
    banner.SetEnabled(true);
    EXPECT_EQ(Take(), (Lines{"-none", "A"}));
}

TEST_F(FrameworkTest, AFactoryTakesBackWhatHasFinished)
{
    const Template banner{"banner", [](SceneObject& object) { object.Add<Banner<false>>(); }};
    Container& services = Stage.Services();
    BindLifecycleFactory<Banner<false>>(services).FirstSize(1).FromTemplate(banner).Under("Banners");
    BindLifecycleFactory<Banner<false>>(services, "other").FromTemplate(banner);
    Stage.Wake();
    EXPECT_EQ(Take(), (Lines{"init", "none"}));
    auto& factory = services.Get<Factory<Banner<false>, std::string>>("");
    auto& pool = services.Get<ConfigurablePool<Banner<false>>>("");

    Banner<false>* first = factory.Create("A");
    EXPECT_EQ(first->Object().Path(), "Banners/banner_0");
    EXPECT_TRUE(first->Object().IsActive());
    first->Object().SetParent(nullptr);
    first->Object().SetLocalPosition({1, 2, 3});
    Take();
    first->Finish();
    EXPECT_EQ(Take(), (Lines{"-A", "none"}));
    EXPECT_FALSE(first->Object().IsActive());
    EXPECT_EQ(first->Object().Path(), "Banners/banner_0");
    EXPECT_EQ(first->Object().LocalPosition(), Vector3());

    EXPECT_EQ(factory.Create("B"), first);
    EXPECT_EQ(factory.Create("C")->Object().Name, "banner_1");
    EXPECT_EQ(pool.TotalCount(), 2);
    first->Configure(std::string("D")); // cancels the lifecycle that the factory watches
    first->Finish();
    EXPECT_NE(factory.Create("E"), first);

    EXPECT_EQ(services.Get<LifecycleFactory<Banner<false>>>("other").Begin("F").Object->Object().Name, "banner_0");
    EXPECT_EQ(pool.TotalCount(), 3);
}
