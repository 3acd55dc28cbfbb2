/*
 * Sets up one player's device for battles over a network: content, a small map, the request for a
 * battle and the Player who holds it all. A test first connects the Player's Network, then calls
 * Enter, which shows his loadout, builds the battle and announces the start, and from then on Tick
 * and GiveSomeOrder. Leave takes the battle down and keeps the connection. While he is not alone,
 * he records a hash of the world for the frames he plays, so that devices can be compared.
 */
#pragma once
#include "base/Random.h"
#include "data/ContentFolder.h"
#include "data/maps/TileTypeEncoder.h"
#include "online/session/NetworkManager.h"
#include "party/match/OnlineBattle.h"
#include "sim/battles/BattleState.h"
#include "sim/commands/CommandText.h"
#include "sim/maps/MapData.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

inline const Data::QvDataLibrary& Library()
{
    // Loaded on first use and shared from then on. The folder is created before the library and so
    // outlives it.
    static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    static const std::unique_ptr<Data::QvDataLibrary> library = Data::LoadLibrary(content);
    return *library;
}

// Two teams on an open field with slots for two friends.
inline std::shared_ptr<const MapData> Field()
{
    QvEd::SerializedMapData document{.width = 40, .depth = 12};
    // One tile for each of the 40 times 12 places.
    document.tiles.assign(40 * 12, TileTypeEncoder::Encode(TileTerrainType::Path, {}, {}));
    document.nexii = {{{1, 6}, 1, {}}, {{38, 6}, 2, {}}};
    // Four slots for team 1 at x 4: those at z 2 and 4 are for everybody, those at 8 and 10 for
    // multiplayer only.
    for (const int z : {2, 4, 8, 10}) {
        MODBuildSlot slot;
        slot.SetCoord({4, z});
        slot.TeamNumber = 1;
        slot.MultiplayerOnly = z > 6;
        document.slots.push_back(slot);
    }
    return MapData::Own(std::move(document));
}

inline EncounterSetup::PlayerSetup MakePlayer(int number, int team, PlayerType type, int level)
{
    BattlePlayer player;
    player.Gorvald = {"gorvald_boots", level};
    player.Slugs = {{"slug_zoomer", 2}, {"slug_dotling", 2}};
    EncounterSetup::PlayerSetup setup{.PlayerNumber = number, .TeamNumber = team, .Type = type};
    setup.Loadout = LoadoutFromRecords(player, Library());
    setup.StartingPlayerConditions.StartingEnergy = 500;
    return setup;
}

inline EncounterSetup Request()
{
    // The map is made once and shared by the battles; the rest of the request is new with each
    // call.
    static const auto field = Field();
    EncounterSetup match{
        .MapData = field, .Teams = {1, 2}, .FramesPerSecond = 15, .OrderDelay = 10, .AdmitsNetworkPlayers = true};
    match.Alliances.AddDeclaredBelligerent(1, 2, true);
    match.Players = {MakePlayer(1, 1, PlayerType::HumanPlayer, 3), MakePlayer(2, 2, PlayerType::AI, 3)};
    return match;
}

// One device: in the party, and in the battle as soon as it can be.
struct Player {
    std::string Name;
    // Read by Enter, so a test that wants other content must set it before.
    const Data::QvDataLibrary* Content = &Library();
    NetworkManager Network;
    PlayerCommunicatorDirectory Directory;
    MPPlayerCommunicatorManager Communicators{Network, Directory};
    std::unique_ptr<MPGameSession> Session;
    std::unique_ptr<Battle> Fight;
    std::unique_ptr<OnlineBattle> Online;
    // The place in the list is the frame's number; frames that were left out hold 0.
    std::vector<std::uint64_t> Hashes; // of every frame that the others play, too

    explicit Player(std::string name) : Name(std::move(name)) { Network.AddTemplate(CommunicatorTemplate(Directory)); }
    ~Player()
    {
        // The battle goes first, then the connection, while the Directory that the communicators
        // were given is still alive. Left to the members' own order, Directory would be destroyed
        // before Network.
        Leave();
        Network.Shutdown(true);
    }
    void Leave()
    {
        // Online refers to both the session and the battle, so it must go before them.
        Online.reset();
        Session.reset();
        Fight.reset();
        Hashes.clear();
    }
    void Enter(int level, const std::string& gorvald = "gorvald_boots")
    {
        // A session made by the test beforehand is kept.
        if (!Session)
            Session = std::make_unique<MPGameSession>(Directory);
        Network_PlayerLoadout loadout;
        loadout.Value.Gorvald = {.Category = Data::ItemCategoryType::Gorvald, .Level = level, .ResId = gorvald};
        // The player must be connected by now, as his own communicator is used without asking
        // whether it exists.
        Directory.OwnPlayerCommunicator.Value()->PlayerInformation().SetLoadOut(loadout);
        // While the state is Initializing, the host holds back what others announce. It becomes
        // Initialized below, once Online exists to receive it.
        Session->SimSession().SetSessionState(SessionState::Initializing);
        Fight = std::make_unique<Battle>(Request(), *Content);
        Online =
            std::make_unique<OnlineBattle>(*Fight, *Session, Directory, [](int, const Network_PlayerLoadout& shown) {
                // Any other gorvald counts as unknown content, so a test can provoke this failure
                // through the second parameter of Enter.
                if (shown.Value.Gorvald.ResId != "gorvald_boots")
                    throw std::runtime_error("Missing Gorvald information");
                return MakePlayer(0, 1, PlayerType::HumanPlayer, shown.Value.Gorvald.Level);
            });
        Online->PlayFrame = [this](bool) {
            const bool isPlayed = Fight->PlayFrame();
            if (isPlayed && !Online->IsAlone()) {
                // If frame 12 follows frame 9, the list grows to 13 and places 10 and 11 are 0. If
                // the battle has gone back to an earlier frame, the hashes after it are cut off.
                Hashes.resize(static_cast<std::size_t>(Fight->Frame) + 1);
                Hashes.back() = FullStateHash(Fight->World());
            }
            return isPlayed;
        };
        Session->SimSession().SetSessionState(SessionState::Initialized);
        ControlEvent_StartMatch started;
        // Must be the player's own number, since an event in another's name is not passed on.
        started.NetworkPlayerNumber = Session->SimSession().LocalNetworkPlayerNumber;
        Session->SendEvent(ControlEvent_StartMatch::EventName, started);
    }
    void Tick()
    {
        if (Online)
            Online->Tick();
    }
    void GiveSomeOrder(SeededRandom& random)
    {
        SimCommand_SpawnUnitGroup send{};
        // Somewhere along row 6, on which both nexii stand.
        send.Target = WaypointTargetData(FixedVector2(Fixed(static_cast<int>(random.NextUnit() * 38)), Fixed(6)));
        SimCommand_BuildUnitTower build;
        // Slots are looked up by the number in the battle, which need not be the one in the
        // network.
        const int number =
            Fight->World().NetworkPlayers->NumberInBattle(Session->SimSession().LocalNetworkPlayerNumber).Value;
        // Null when no slot is found; then only the unit group below is ordered.
        if (const auto* slot = Fight->World().Querier->Bases.GetNearestTowerSlot({}, number, {}, false)) {
            build.SlotId = slot->Ref.GlobalId;
            build.SlugRefId = random.NextUnit() < 0.5 ? "slug_zoomer" : "slug_dotling";
            Online->Order(build);
        }
        Online->Order(send);
    }
};
