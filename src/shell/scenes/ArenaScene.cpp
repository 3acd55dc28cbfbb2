#include "shell/scenes/ArenaScene.h"

#include "arena/battle/ArenaBattleSetup.h"
#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaEventDispatch.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/PresentationManager.h"
#include "arena/camera/ArenaCamera.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/commands/ArenaMPSimClient.h"
#include "arena/commands/ArenaOfflineSimClient.h"
#include "arena/input/ArenaInput.h"
#include "arena/sound/ArenaSound.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/BindArenaViews.h"
#include "base/Clock.h"
#include "encounters/ArenaConfig.h"
#include "engine/framework/ConfigurablePool.h"
#include "engine/framework/MemoryPoolTimeSlicedLoader.h"
#include "engine/scene/Scene.h"
#include "hud/ArenaHud.h"
#include "hud/ending/ArenaEncounterCompletionHandler.h"
#include "hud/ending/ArenaUIDebugCompletionHandler.h"
#include "hud/ending/ArenaUIMPQuickPlayCompletionHandler.h"
#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "stage/rigs/ArenaGorvaldRig.h"
#include "stage/rigs/ArenaSlugRig.h"

#include <set>

namespace
{
void BindCommands(Container& arena)
{
    arena.Bind<Subject<UnscheduledLocalCommand>, Observable<UnscheduledLocalCommand>>().Value();
    arena.Bind<Subject<const QvSim::SimEvent*>, Observable<const QvSim::SimEvent*>>().Value();
    arena.Bind<Subject<ArenaEvent_SlugPenSpawned>, Observable<ArenaEvent_SlugPenSpawned>>().Value();
    if (arena.Get<const ArenaConfig>().IsNetworkBattle)
        arena.Bind<ArenaMPSimClient, IArenaSimClient>();
    else
        arena.Bind<ArenaOfflineSimClient, IArenaSimClient>();
    arena.Bind<ArenaCommandInterface>();
}

void BindBattle(Container& arena)
{
    arena.Bind<ArenaGameTimer, IReadOnlyArenaGameTimer>();
    arena.Bind<ArenaObservables, IReadOnlyArenaObservables>();
    arena.Bind<ArenaTeamManager>();
    arena.Bind<ArenaPlayerSpawnHandler>();
    arena.Bind<ArenaBattleSetup>();
    arena.Bind<PresentationManager>().OnNewObject("Presentations");
    arena.Bind<ReactiveProperty<bool>, ReadOnlyReactiveProperty<bool>>("menu_raised").Value(false);
}

template <class Rig>
void MakeAhead(Container& arena, const char* name, std::size_t count)
{
    arena.Bind<MemoryPoolTimeSlicedLoader, ITimeSlicedLoader>(name).From([name, count](Container& services) {
        const std::vector<std::string> noTags;
        return std::make_unique<MemoryPoolTimeSlicedLoader>(name, noTags, services.Get<ConfigurablePool<Rig>>(),
                                                            static_cast<int>(count), services.Get<Clock>());
    });
}

// The battle begins with enough bodies for 20 slugs of each kind that players bring, and for 2 of each Gorvald.
void BindRigLoaders(Container& arena)
{
    std::set<std::string> slugs, gorvalds;
    for (const ArenaPlayerConfig& player : arena.Get<const ArenaConfig>().InitialPlayerConfigs) {
        const PlayerItemLoadout& items = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout;
        for (const auto* slots : {&items.Slugs, &items.SpecialSlugs})
            for (const auto& slug : slots->AllEquippedItems())
                slugs.insert(slug->ResourceId);
        if (items.Gorvald)
            gorvalds.insert(items.Gorvald->ResourceId);
    }
    MakeAhead<ArenaSlugRig>(arena, "Unit Rigs", slugs.size() * 20);
    MakeAhead<ArenaGorvaldRig>(arena, "Gorvald Rigs", gorvalds.size() * 2);
}

// What follows the battle's end: the request says it. Else levels and zones count for the profile, and the end of any
// other battle is just the window.
void BindCompletion(Container& arena)
{
    const auto& request = arena.Get<const ArenaConfig>();
    if (request.ExtraBindings)
        request.ExtraBindings(arena);
    Template completion{"Completion", request.CompletionHandlerTemplate};
    if (!completion && request.IsNetworkBattle)
        completion = ArenaMPQuickPlayCompletionHandlerTemplate();
    if (!completion)
        completion = arena.Find<const Data::LevelSetupData>() || arena.Find<const Data::WorldZoneData>()
                         ? ArenaWorldZoneCompletionHandlerTemplate()
                         : ArenaDebugCompletionHandlerTemplate();
    arena.BindFactory<ArenaEncounterCompletionHandler>().FromTemplate(std::move(completion));
}
} // namespace

void BuildArenaScene(Scene& scene)
{
    Container& arena = scene.Services();
    arena.Bind<QvSim::SimWorld>().Instance(arena.Get<QvSim::Battle>().World());
    AddArenaCamera(scene);
    BindCommands(arena);
    BindBattle(arena);
    BindArenaViews(arena);
    BindRigLoaders(arena);
    BindCompletion(arena);

    scene.AddObject("Arena", [&arena](SceneObject& object) {
        arena.Bind<ArenaObjectManager>().Instance(object.AddChild("Views").Add<ArenaObjectManager>());
        arena.Bind<ArenaEventDispatch>().Instance(object.Add<ArenaEventDispatch>());
        auto& controller = object.Add<ArenaController>();
        arena.Bind<ArenaController>().Instance(controller);
        arena.Bind<Observable<ArenaDeltaTime>>().Value(controller.UpdateArenaUnitAppearances());
        AddArenaInput(object);
        AddArenaSound(object);
    });
    AddArenaHud(scene);
}
