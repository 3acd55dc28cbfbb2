/*
 * Fills an arena scene's container and builds its objects, so that a battle can run from the
 * request and design data already bound there. The simulation is bound first, followed by the
 * camera, the commands, the battle's services and the views. Then come the object with the
 * components that drive the battle, the ground that takes touches, and the HUD. The parts find
 * each other through the container.
 */
#include "shell/arena/ArenaScene.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaConfig.h"
#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaEventDispatch.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/PresentationManager.h"
#include "arena/camera/ArenaCameraViewController.h"
#include "arena/camera/CameraComposer.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/commands/ArenaOfflineSimClient.h"
#include "arena/commands/ArenaOfflineSimCommandMarshaller.h"
#include "arena/commands/PendingSimCommandQueue.h"
#include "arena/input/PlainGestures.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaMaterialBlockDictionary.h"
#include "data/QvDataLibrary.h"
#include "engine/draw/Camera.h"
#include "engine/framework/LifecycleFactory.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TouchArea.h"
#include "shell/arena/PlainHud.h"
#include "sim/world/Simulation.h"

namespace
{
// Needs ArenaConfig and the data library in the container beforehand, and a config whose
// Setup.MapData is set, since it is dereferenced here. The simulation must be bound before its
// world, because the second binding fetches the first. The world is the simulation's own member,
// so both bindings lead to the same state.
void BindSimulation(Container& arena)
{
    const auto& request = arena.Get<const ArenaConfig>();
    arena.Bind<QvSim::Simulation>().Value(arena.Get<Data::QvDataLibrary>(), *request.Setup.MapData);
    arena.Bind<QvSim::SimWorld>().Instance(arena.Get<QvSim::Simulation>().World);
}

void BindCommands(Container& arena)
{
    // Each subject is bound together with its observable side: a publisher asks for the Subject, a
    // listener for the Observable, and both share one object.
    arena.Bind<Subject<UnscheduledLocalCommand>, Observable<UnscheduledLocalCommand>>().Value();
    arena.Bind<Subject<const QvSim::SimEvent*>, Observable<const QvSim::SimEvent*>>().Value();
    arena.Bind<Subject<ArenaEvent_SlugPenSpawned>, Observable<ArenaEvent_SlugPenSpawned>>().Value();
    arena.Bind<ArenaOfflineSimClient, IArenaSimClient>().Single();
    arena.Bind<PendingSimCommandQueue>().Single();
    arena.Bind<ArenaOfflineSimCommandMarshaller>().Eager();
    arena.Bind<ArenaCommandInterface>().Single();
}

void BindBattle(Container& arena)
{
    arena.Bind<ArenaGameTimer, IReadOnlyArenaGameTimer>().Single();
    arena.Bind<ArenaObservables, IReadOnlyArenaObservables>().Single();
    arena.Bind<ArenaTeamManager>().Single();
    arena.Bind<ArenaPlayerSpawnHandler>().Single();
    arena.Bind<ArenaBattleSetup>().Single();
    arena.Bind<PresentationManager>().Single();
    // A bare bool property says nothing about its meaning, so it is bound under a name that tells
    // it from others of its type.
    arena.Bind<ReactiveProperty<bool>, ReadOnlyReactiveProperty<bool>>("menu_raised").Value(false);
}

void BindViews(Container& arena)
{
    arena.Bind<ArenaMaterialBlockDictionary>().Single();
    BindLifecycleFactory<ArenaSlug>(arena).FromTemplate(ArenaSlugTemplate()).Under("ArenaUnitPool");
    BindLifecycleFactory<ArenaGorvald>(arena).FromTemplate(ArenaGorvaldTemplate()).Under("ArenaGorvaldPool");
    arena.BindPool<ArenaProjectile::Pool>()
        .FirstSize(20)
        .FromTemplate(ArenaProjectileTemplate())
        .Under("ArenaProjectilePool");
}

void AddCamera(Scene& scene)
{
    Container& arena = scene.Services();
    SceneObject& object = scene.AddObject("World Camera");
    Camera& camera = object.Add<Camera>();
    camera.FieldOfView = 10;
    camera.Background = Color::Hex(0xa3bd78);
    arena.Bind<Camera>().Instance(camera);
    arena.Bind<CameraOrientationLayer>().Single();
    arena.Bind<CameraComposer>().OnObject(object).Eager();
    arena.Bind<ArenaCameraViewController>().OnObject(object).Single();
}
} // namespace

void BuildArenaScene(Scene& scene)
{
    Container& arena = scene.Services();
    BindSimulation(arena);
    AddCamera(scene);
    BindCommands(arena);
    BindBattle(arena);
    BindViews(arena);

    scene.AddObject("Arena", [&arena](SceneObject& object) {
        // The object manager sits on a child of its own, while the dispatch and the controller
        // share the Arena object.
        arena.Bind<ArenaObjectManager>().Instance(object.AddChild("Views").Add<ArenaObjectManager>());
        arena.Bind<ArenaEventDispatch>().Instance(object.Add<ArenaEventDispatch>());
        arena.Bind<ArenaController>().Instance(object.Add<ArenaController>());
    });
    scene.AddObject("Ground", [](SceneObject& object) {
        object.Add<TouchArea>().MakeGround();
        object.Add<PlainGestures>();
    });
    AddPlainHud(scene);
}
