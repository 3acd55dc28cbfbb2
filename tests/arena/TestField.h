#pragma once
#include "arena/TestBattle.h"
#include "arena/camera/ArenaCamera.h"
#include "arena/input/ArenaInput.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraShakeInstance.h"
#include "stage/crowd/Crowd.h"
#include "stage/input/GroundPoint.h"

// The ground of a battle with its camera, under the player's fingers, without any views.
struct TestField : TestBattle {
    TestField()
    {
        Begin();
        Engine.DrawsFrames = false;
        Engine.Scenes.Open("Field", [this](Scene& scene) {
            Container& arena = scene.Services();
            arena.Bind<QvSim::SimWorld>().Instance(World());
            arena.Bind<ArenaTeamManager>().Instance(Teams());
            arena.Bind<ArenaCommandInterface>().Instance(Services.Get<ArenaCommandInterface>());
            arena.Bind<Subject<CameraShakeInstance>, Observable<CameraShakeInstance>>().Value();
            AddArenaCamera(scene);
            arena.Bind<Crowd>().OnNewObject("Crowd");
            scene.AddObject("Arena", [](SceneObject& object) { AddArenaInput(object); });
        });
        View().CameraController().LookAt({14, 0, 10}, 80);
        Player.Wait();
    }

    template <class T>
    T& Get()
    {
        return Engine.Scenes.Find("Field")->Services().Get<T>();
    }
    ArenaCameraViewController& View() { return Get<ArenaCameraViewController>(); }
    Vector3 GroundAt(Vector2 screen) { return GroundPoint(Get<Camera>(), screen); }
    Vector2 SeenAt(const Vector3& place) { return *Get<Camera>().WorldToScreen(place); }

    ::Engine Engine{TestOptions()};
    ScriptedPlayer Player{Engine};
};
