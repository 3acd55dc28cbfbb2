#pragma once
#include "arena/TestBattle.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/views/BindArenaViews.h"
#include "engine/TestEngine.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "stage/rigs/ArenaDeltaTime.h"
#include <gtest/gtest.h>

// The views of a battle on the first map. Nothing moves on by itself: a test says what happened.
struct ViewTest : testing::Test, TestBattle, IArenaSimClient {
    ViewTest()
    {
        TestBattle::Begin(&Colors);
        Engine.Scenes.Open("Views", [this](Scene& scene) {
            Container& services = scene.Services();
            services.Bind<QvSim::SimWorld>().Instance(World());
            services.Bind<ArenaTeamManager>().Instance(Teams());
            services.Bind<IArenaSimClient>().Instance(*this);
            services.Bind<Observable<UnscheduledLocalCommand>>().Instance(
                Services.Get<Observable<UnscheduledLocalCommand>>());
            services.Bind<Camera>().Instance(scene.AddObject("Camera").Add<Camera>());
            services.Bind<Subject<ArenaDeltaTime>, Observable<ArenaDeltaTime>>().Instance(Steps);
            services.Bind<ArenaAssetLibrary>().Value(Engine.Assets);
            services.Bind<GameAssetsScriptable>().Value(Engine.Assets);
            BindArenaViews(services);
            Views = &scene.AddObject("Views").Add<ArenaObjectManager>();
            services.Bind<ArenaObjectManager>().Instance(*Views);
        });
    }

    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return Frame; }
    Fixed FrameStepSeconds() const override { return Fixed::Ratio(1, 10); }
    int OrdersGiven() const override { return 1; }
    std::optional<std::int64_t> FrameOfOrder(int) const override { return FrameOfLastOrder; }
    void Begin(PlayFrame) override {}
    void UpdateSim(float) override {}

    TeamColor Colors;
    Subject<ArenaDeltaTime> Steps;
    ReactiveProperty<std::int64_t> Frame;
    std::optional<std::int64_t> FrameOfLastOrder;
    ::Engine Engine{TestOptions()};
    ArenaObjectManager* Views = nullptr;
};
