#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "data/ContentFolder.h"
#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "sim/world/MapSetup.h"
#include "sim/world/Simulation.h"

#include <deque>

// A battle of the first map without a picture. Add players, then bring them in.
struct TestBattle {
    TestBattle()
    {
        Services.Bind<ArenaConfig>().Instance(Request);
        Services.Bind<Data::QvDataLibrary>().Instance(Library());
        Services.Bind<QvSim::SimWorld>().Instance(Simulation.World);
        Services.Bind<ArenaTeamManager>().Single();
        Services.Bind<ArenaPlayerSpawnHandler>().Single();
        Services.Bind<Subject<UnscheduledLocalCommand>, Observable<UnscheduledLocalCommand>>().Value();
        Services.Bind<Subject<ArenaEvent_SlugPenSpawned>, Observable<ArenaEvent_SlugPenSpawned>>().Value();
        Services.Bind<ArenaCommandInterface>().Single();
    }

    static Data::QvDataLibrary& Library()
    {
        static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
        static const std::unique_ptr<Data::QvDataLibrary> library = Data::LoadLibrary(content);
        return *library;
    }
    static const QvSim::MapData& Map()
    {
        static const QvEd::SerializedMapData document =
            *QvEd::ReadMapDocument(Data::ContentFolder::FromEnvironment().Read("JsonMaps/map_first_steps"));
        static const QvSim::MapData map(document);
        return map;
    }

    static ArenaPlayerConfig Player(QvSim::TeamNumber team, QvSim::PlayerType type = QvSim::PlayerType::HumanPlayer,
                                    std::optional<QvSim::PlayerNumber> number = {}, bool isLocal = false)
    {
        static const TeamColor colors{};
        ArenaPlayerBehaviourConfig behaviour{.TeamNumber = team};
        behaviour.PlayerItemLoadout =
            LoadoutFromRecipe(*Library().LoadoutRecipes.TryGet("loadout_meadow_1"), 1, Library());
        return {type, behaviour, colors, isLocal, number};
    }

    // The local player 1 at home against an idle computer.
    void Begin()
    {
        for (const QvSim::TeamNumber team : {QvSim::TeamNumber::HomeTeam, QvSim::TeamNumber::AwayTeam})
            Teams().AddTeam({team, nullptr});
        QvSim::SpawnMapObjects(Simulation.World);
        Request.InitialPlayerConfigs = {Player(QvSim::TeamNumber::HomeTeam, QvSim::PlayerType::HumanPlayer, 1, true),
                                        Player(QvSim::TeamNumber::AwayTeam, QvSim::PlayerType::AI)};
        Services.Get<ArenaPlayerSpawnHandler>().IntroduceInitialPlayers(Request.InitialPlayerConfigs);
    }

    ArenaTeamManager& Teams() { return Services.Get<ArenaTeamManager>(); }
    ArenaPlayer& Local() { return *Teams().LocalPlayer.Value(); }

    ArenaConfig Request;
    QvSim::Simulation Simulation{Library(), Map()};
    Container Services;
};
