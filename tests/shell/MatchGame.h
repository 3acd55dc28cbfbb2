/*
 * Runs a whole game by code so that two of them can meet in a lobby and fight one battle together.
 * The constructor waits for the menu and the sign-in; then one side calls Host and the other calls
 * Join with the code that Host has noted. Both ways end in EnterBattle, after which Fight gives
 * orders until the battle is over, time runs out or a guest gives up. Waiting is done by stepping
 * frames, so the game goes on meanwhile, and the notes hold state hashes by which the two sides
 * can be compared.
 */
#pragma once
#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/commands/IArenaSimClient.h"
#include "arena/teams/ArenaTeamManager.h"
#include "data/QvDataLibrary.h"
#include "encounters/CampaignProgress.h"
#include "encounters/ISceneManager.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "party/MPPartyLevelManager.h"
#include "party/MPPartyService.h"
#include "party/account/GamingServicesInitializer.h"
#include "party/account/LocalSavePlayerInfoService.h"
#include "party/match/MPGameSessionManager.h"
#include "schema/design_generated.h"
#include "shell/Game.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/players/SimTeam.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <fstream>
#include <unistd.h>

// One of two games that play together, in a process of its own without a window. It does what somebody would do who is
// in a hurry: battles go by several times faster. What happens it notes in a file.
class MatchGame
{
public:
    static constexpr const char* LevelId = "level_chapter1_stage1";
    static constexpr double Hurry = 6;

    MatchGame(std::string name, const std::string& notes, WindowOptions window)
        : GameEngine({.Window = window, .ContentFolder = TestOptions().ContentFolder, .Run = Clock::Run::Real}),
          Shell(GameEngine),
          _name(std::move(name)),
          _notes(notes, std::ios::app)
    {
        GameEngine.DrawsFrames = false;
        Shell.Start().Forget();
        Await("the menu", [this] { return GameEngine.Scenes.Find("SceneMenu") && !Scenes().IsSwitching(); });
        Await("sign-in", [this] { return Get<GamingServicesInitializer>().IsSignedIn().Value(); });
    }

    template <class T>
    T& Get()
    {
        // The arena goes before the menu, so the same call may reach another container once a
        // battle is open. One of the two scenes must exist.
        Scene* top = GameEngine.Scenes.Find("SceneArena");
        return (top ? top : GameEngine.Scenes.Find("SceneMenu"))->Services().Get<T>();
    }
    ISceneManager& Scenes() { return GameEngine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>(); }
    // std::endl also flushes, so a reader sees each line at once and the lines stay if the process
    // is killed.
    void Note(const std::string& words) { _notes << words << std::endl; }

    void Frame()
    {
        ::usleep(1'000'000 / 60);
        const double now = GameEngine.Clock.RealTime(), passed = now - std::exchange(_lastFrame, now);
        // Outside battle a step lasts as long as the real time since the last one. In battle it is
        // a fixed 6 / 60 = 0.1 seconds after a sleep of 1/60, which makes up the hurry.
        GameEngine.Step(_isInBattle ? Hurry / 60 : passed);
    }
    template <class Condition>
    void Await(const std::string& what, Condition condition, double seconds = 120)
    {
        // The limit is in real time, so the hurry in battle does not shorten it.
        const double until = GameEngine.Clock.RealTime() + seconds;
        while (!condition()) {
            if (GameEngine.Clock.RealTime() > until)
                throw std::runtime_error("It takes too long: " + what);
            Frame();
        }
    }
    template <class T>
    T Result(const std::string& what, Task<T> task)
    {
        // Blocking here would stop the frames, so the task is watched between them. It may also
        // have ended by failing, which is why it is checked before its value is taken.
        Await(what, [&task] { return task.HasEnded(); });
        task.ThrowUnlessCompleted();
        return task.Value();
    }

    // --- From the menu into a battle with somebody else
    void EnterParty()
    {
        Get<LocalSavePlayerInfoService>().UpdateUsername(_name).Forget();
        Get<MPGameSessionManager>().TryInitializeMPSession();
    }
    void Host()
    {
        if (!Result("a lobby", Get<MPPartyService>().CreateLobby("Ann's", "island_meadow", 1, true)))
            throw std::runtime_error("There is no lobby");
        EnterParty();
        // Noted before the launch is awaited, so that the other game can join in the meantime.
        Note("code " + Get<MPLobbyService>().ConnectedLobby()->LobbyCode);
        const auto island = FindIsland(LevelId, Get<Data::QvDataLibrary>());
        if (!Result("the way into battle",
                    Get<MPPartyLevelManager>().LaunchMatch(Data::Text(island->IslandId()), LevelId)))
            throw std::runtime_error("The host can't begin");
        EnterBattle();
    }
    void Join(const std::string& code)
    {
        if (!Result("the party", Get<MPPartyService>().JoinLobby(code)))
            throw std::runtime_error("There is no way into the party");
        EnterParty();
        MPPartyLevelManager& levels = Get<MPPartyLevelManager>();
        const auto& party = Get<PlayerCommunicatorDirectory>();
        // The host's communicator may not be there yet, so it is looked for anew in each frame
        // before it is asked.
        Await("a host who is ready", [&] { return party.HostCommunicator() && party.HostCommunicator()->IsReady(); });
        if (!Result("the way into battle", levels.PrepareForMPMatch({})))
            throw std::runtime_error("The client can't join");
        EnterBattle();
    }
    void EnterBattle()
    {
        // Until the arena exists, Get would look in the menu's services.
        Await("the arena", [this] { return GameEngine.Scenes.Find("SceneArena") != nullptr; });
        // Subscribed before the battle has started, so that its first frames are noted too. Each
        // note pairs a frame with its hash; two games in step write the same hash for the same
        // frame.
        Get<ArenaController>().UpdateAppearance().Subscribe([this] {
            auto& battle = Get<QvSim::Battle>();
            Note("frame " + std::to_string(battle.Frame) + " " + std::to_string(FullStateHash(battle.World())));
            NoteWhetherPartnerIsThere();
        });
        Await("the battle", [this] { return Get<ArenaController>().HasStarted() && !Scenes().IsSwitching(); });
        // The hurry begins only now, so loading and the way in run at real speed.
        _isInBattle = true;
        Note("fights as " + std::to_string(Me().PlayerNumber.Value));
    }

    // --- In the battle
    void NoteWhetherPartnerIsThere()
    {
        for (const ArenaPlayer* player : Get<ArenaTeamManager>().ActiveArenaPlayers()) {
            // Number 2 is the opponent, so whoever is neither that nor the local player is the
            // partner.
            const bool isPartner =
                player->PlayerNumber().Value != 2 && player != Get<ArenaTeamManager>().LocalPlayer.Value();
            // An AI on the partner's player means that the partner is away. Only a change is
            // noted: when the AI comes, true turns to false and a line is written; at the next
            // update false meets false and nothing is.
            if (isPartner && std::exchange(_isPartnerThere, !player->Player.AI) != !player->Player.AI)
                Note("partner " + Player.TextOf("Partner/Plate/News"));
        }
    }
    QvSim::SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    bool IsOver() { return Get<ArenaObservables>().IsGameOver().Value(); }
    void GiveOrders()
    {
        // Gives one order at most, in a fixed order of preference: build a tower, then train while
        // fewer than 3 slugs are in the pen, then send them off. With 2 in the pen it tries to
        // queue another; with 3 and nothing to build, they go to the enemy's nexus.
        auto& orders = Get<ArenaCommandInterface>();
        auto& bases = Get<QvSim::SimWorld>().Querier->Bases;
        const auto slug = Get<Data::QvDataLibrary>().SlugAgents.TryGet(Me().Loadout.Slugs.All[0]->ResourceId);
        for (const QvSim::TowerSlot& slot : bases.GetTowerSlots())
            if (orders.BuildSlugTower(slot, *slug))
                return;
        for (const QvSim::UnitTower& tower : bases.GetUnitTowers(Me().PlayerNumber))
            if (Me().SlugPen.CountSlugs() < 3 && orders.QueueSlugToTrain(tower))
                return;
        const QvSim::Nexus* enemy = bases.GetEnemyNexus(Me().CurrentTeam->TeamNumber); // none while its fall is seen
        if (enemy && Me().SlugPen.CountSlugs() >= 3)
            orders.SpawnTrainedSlugs(FixUtil::ToVec3(enemy->Position));
    }
    void Fight(double seconds) // a host waits for his friend to come back, a guest soon gives up
    {
        const bool isGuest = Me().PlayerNumber.Value != 1;
        int framesWithoutFriend = 0;
        const double until = GameEngine.Clock.RealTime() + seconds;
        for (int frame = 0; !IsOver() && GameEngine.Clock.RealTime() < until; ++frame) {
            Frame();
            if (const std::string news = Player.TextOf("Partner/Plate/News"); std::exchange(_news, news) != news)
                Note("news " + news);
            // Every 20th frame is every 2 seconds of battle, at 0.1 a frame. No orders are given
            // while the partner is away.
            if (frame % 20 == 0 && _isPartnerThere)
                GiveOrders();
            framesWithoutFriend = _isPartnerThere ? 0 : framesWithoutFriend + 1;
            // Counts frames in a row, and a partner who returns sets it back to 0. At a sleep of
            // 1/60 each, 120 frames are at least 2 real seconds.
            if (isGuest && framesWithoutFriend > 120)
                return;
        }
    }

    ::Engine GameEngine;
    Game Shell;
    ScriptedPlayer Player{GameEngine};

private:
    std::string _name;
    std::ofstream _notes;
    double _lastFrame = 0;
    bool _isInBattle = false;
    // Starts as true, so that the first change to be noted is the partner's leaving.
    bool _isPartnerThere = true;
    std::string _news;
};
