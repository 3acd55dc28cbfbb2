#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "data/ContentFolder.h"
#include "encounters/BattleRequest.h"
#include "engine/container/Container.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "sim/battles/Battle.h"
#include "sim/maps/MapData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"

// A battle of the first map without a picture: the local player 1 at home against an idle computer. Nobody who shows
// players knows of them before Begin.
struct TestBattle {
    TestBattle()
    {
        Services.Bind<ArenaConfig>().Instance(Request);
        Services.Bind<Data::QvDataLibrary>().Instance(Library());
        Services.Bind<QvSim::Battle>().Instance(Battle);
        Services.Bind<QvSim::SimWorld>().Instance(World());
        Services.Bind<ArenaTeamManager>();
        Services.Bind<ArenaPlayerSpawnHandler>();
        Services.Bind<Subject<UnscheduledLocalCommand>, Observable<UnscheduledLocalCommand>>().Value();
        Services.Bind<Subject<ArenaEvent_SlugPenSpawned>, Observable<ArenaEvent_SlugPenSpawned>>().Value();
        Services.Bind<ArenaCommandInterface>();
    }

    static Data::QvDataLibrary& Library()
    {
        static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
        static const std::unique_ptr<Data::QvDataLibrary> library = Data::LoadLibrary(content);
        return *library;
    }

    static ArenaPlayerConfig Player(QvSim::TeamNumber team, QvSim::PlayerType type = QvSim::PlayerType::HumanPlayer,
                                    std::optional<QvSim::PlayerNumber> number = {}, bool isLocal = false)
    {
        static const TeamColor colors{};
        ArenaPlayerBehaviourConfig behaviour{.TeamNumber = team};
        behaviour.PlayerItemLoadout =
            LoadoutFromRecipe(*Library().LoadoutRecipes.TryGet("loadout_meadow_1"), 1, Library());
        return {type, behaviour, &colors, isLocal, number};
    }
    static ArenaConfig MakeRequest()
    {
        using QvSim::TeamNumber;
        ArenaConfig request;
        request.Setup.MapData = QvSim::MapData::Own(
            *QvEd::ReadMapDocument(Data::ContentFolder::FromEnvironment().Read("JsonMaps/map_first_steps")));
        request.InitialTeamConfigs = {{TeamNumber::HomeTeam, nullptr}, {TeamNumber::AwayTeam, nullptr}};
        request.InitialPlayerConfigs = {Player(TeamNumber::HomeTeam, QvSim::PlayerType::HumanPlayer, 1, true),
                                        Player(TeamNumber::AwayTeam, QvSim::PlayerType::AI)};
        request.InitialTeamAllianceMapper.AddDeclaredBelligerent(TeamNumber::HomeTeam, TeamNumber::AwayTeam, true);
        request.IsNetworkBattle = true;
        return request;
    }

    void Begin(const TeamColor* colors = nullptr)
    {
        for (const QvSim::TeamNumber team : {QvSim::TeamNumber::HomeTeam, QvSim::TeamNumber::AwayTeam})
            Teams().AddTeam({team, colors});
        Services.Get<ArenaPlayerSpawnHandler>().IntroduceInitialPlayers(Request.InitialPlayerConfigs);
    }

    // As after a while of playing: a slug of the first kind is trained, and every ability has cooled down.
    void GetReady()
    {
        QvSim::SimPlayer& player = Local().Player;
        player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, 1);
        player.Abilities.Update(1000);
    }

    QvSim::UnitAgent& AddSlug() { return AddSlug(Local().Player); }
    QvSim::UnitAgent& AddSlug(QvSim::SimPlayer& player) // the first one
    {
        player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, 1);
        QvSim::SimCommand_SpawnUnitGroup order;
        order.PlayerNumber = player.PlayerNumber.Value;
        order.Target = QvSim::WaypointTargetData(FixedVector2(14, 8));
        Battle.Order(order);
        Battle.PlayFrame();
        for (QvSim::UnitAgent& slug : World().Querier->Units.GetAllUnits())
            return slug;
        throw std::runtime_error("No slug came");
    }

    QvSim::SimWorld& World() { return Battle.World(); }
    ArenaTeamManager& Teams() { return Services.Get<ArenaTeamManager>(); }
    ArenaPlayer& Local() { return *Teams().LocalPlayer.Value(); }

    ArenaConfig Request = MakeRequest();
    QvSim::Battle Battle{MakeBattleRequest(Request, Library()), Library()};
    Container Services;
};
