#pragma once
#include "base/Clock.h"
#include "online/services/ServiceRecords.h"
#include "reactive/FrameWaits.h"
#include "reactive/ReactiveProperty.h"

#include <map>

class Container;
class IAuthService;
class ILobbyService;
class IReadOnlyOnlinePlayerInfo;
class NetworkManager;
class PlayerCommunicatorDirectory;

enum class LobbyStates : std::int32_t { Connected, NotConnected, Error };

enum class LobbyError : std::int32_t { None, ApiError, BuildVersionMismatch, LobbyDataMissing, NoLobbyFound };

// What a lobby says of its party.
struct LobbyInfo {
    std::string LobbyName;
    std::string LobbyOwnerName;
    std::string IslandId;
    std::int32_t Act = 0;
    std::int64_t BuildVersion = 0;

    std::string ToString() const;
};

// What a player is still in though his game has ended: the services were never told.
struct LostParty {
    std::optional<Lobby> Joined; // its match goes on without him, and keeps his seat
    bool HasLed = false;         // one that nobody can lead any more
};

// The lobby that this player is in. Makes, finds and joins lobbies no faster than the service allows, and keeps the
// present one alive and up to date. No operation fails: what went wrong is in LobbyState and LastLobbyError.
class MPLobbyService final
{
public:
    static constexpr const char* kLobbyName = "LobbyName";
    static constexpr const char* kLobbyOwnerData = "LobbyOwner";
    static constexpr const char* kLobbyOwnerLevel = "OwnerLevel";
    static constexpr const char* kIslandData = "IslandId";
    static constexpr const char* kActData = "Act";
    static constexpr const char* kBuildVersion = "BuildVersion";
    static constexpr const char* kRealmIdData = "RealmId";
    static constexpr const char* kRelayCodeData = "RelayCode";
    static constexpr const char* kPlayerName = "PlayerName";

    // What lobbies are searched for, the services' names for it, and where an entry has to stand to be found by it.
    enum class QueryField : std::int32_t { Realm, Island, Act, BuildVersion };
    static std::string ToFieldOptions(QueryField field);
    static std::string ToIndexOptions(QueryField field) { return ToFieldOptions(field); }

    const std::int64_t MPVersion; // two games play together only if it is the same in both

    explicit MPLobbyService(Container& services);
    ~MPLobbyService();
    MPLobbyService(const MPLobbyService&) = delete;

    const std::optional<Lobby>& ConnectedLobby() const { return _lobby; }
    std::optional<std::string> ConnectedLobbyName() const;
    const ReadOnlyReactiveProperty<LobbyStates>& LobbyState() const { return _lobbyState; }
    LobbyError LastLobbyError() const { return _lastLobbyError; }
    const ReadOnlyReactiveProperty<std::string>& RelayReady() const { return _relayReady; } // empty: not yet
    const ReadOnlyReactiveProperty<bool>& IsReachable() const { return _isReachable; } // as the latest call has shown
    Task<> Knock();                                                                    // finds out whether that is so
    static std::optional<LobbyInfo> TryGetCurrentLobbyInfo(const Lobby& lobby);

    Task<> CreateLobby(std::string lobbyName, int level, int maxPlayers, bool isPrivate, std::string island, int act);
    bool CanQueryLobbies() const { return IsOpen(_nextPossibleLobbyQuery); }
    Task<std::optional<std::vector<Lobby>>> QueryLobbies(std::string island, int act); // no island, act -1: any
    bool CanRequestJoinLobby() const { return IsOpen(_nextPossibleJoinLobby); }
    Task<> WaitForNextJoinLobbyWindow(CancelToken token) { return WaitFor(_nextPossibleJoinLobby, token); }
    // None: nobody answers. Closes those that he has led. What is known is not looked at again, since a seat is kept
    // for whoever looks.
    Task<std::optional<LostParty>> FindLostParty(std::optional<Lobby> known);
    Task<> JoinLobby(Lobby lobby);
    Task<bool> JoinLobby(std::string roomCode);
    bool CanRequestQuickJoinLobby() const { return IsOpen(_nextPossibleQuickJoin); }
    Task<> WaitForNextQuickJoinWindow(CancelToken token) { return WaitFor(_nextPossibleQuickJoin, token); }
    // No island: any. Elsewhere: at no address to which the latest ones have led, since no match let him in there.
    Task<bool> QuickJoinLobby(std::string island, int act, bool elsewhere = false);

    Task<> UpdateClientAllocation(std::string allocationId);
    Task<> UpdateLobbyRelayCode(std::string relayCode);
    Task<bool> UpdateLobbyName(std::string newName);
    Task<bool> UpdateLobbyRealmData(std::string realm, int act);
    Task<bool> HasPlayer(std::string playerId); // asks the service before it says no
    Task<> RequestLeaveLobby();                 // ends when the lobby is left
    void Cleanup();                             // no lobby and no session from now on

private:
    LobbyPlayer CreatePlayer() const;
    // Counted by a clock that nobody can set.
    bool IsOpen(double window) const { return _clock.RealTime() >= window; }
    double After(double seconds) const { return _clock.RealTime() + seconds; }
    Task<> WaitFor(double window, CancelToken token);
    template <class T>
    Task<T> Ask(Task<T> call); // each call of the service: it ends with this one, and shows whether anybody answers
    void NoteWhetherReached(const Task<>& call);
    Task<> LeaveJoinedLobbies(std::string butFor = "");
    void Enter(Lobby lobby);
    void Take(const Lobby& answer); // unless it is older than what is known, or of another lobby
    void Fail(const std::exception& cause, LobbyError error);
    Task<bool> ChangeData(std::vector<LobbyEntry> data);

    // --- Upkeep of the present lobby, each frame: LobbyUpkeep.cpp
    void Update(float seconds);
    Task<> KeepLobby(float seconds);            // until it is left, if that is wished
    Task<> HandleLobbyHeartbeat(float seconds); // so that the services don't take the host for gone
    bool IsMatchOn() const;                     // at its host, who then keeps the seats of the silent
    bool IsHere(const LobbyPlayer& player) const;
    bool MeetGuests(); // whether others are here than before
    LobbyReference Question() const { return {.Id = _lobby->Id, .KeepsSeats = IsMatchOn(), .Guests = _guests}; }
    Task<> HandleLobbyUpdates(float seconds); // asks how it is now
    Task<> AskWhoIsIn();                      // the same, since somebody knocks
    Task<> GiveSeatsOfAbsentFree();           // as the host
    Task<> LeaveLobby();
    Task<> LeavingEnds() const // of the lobby before: it would take the next one with it
    {
        return _frames.Until([this] { return !_isLeaveLobbyRequested; }, _ended.Token());
    }

    ILobbyService& _service;
    IAuthService& _auth;
    IReadOnlyOnlinePlayerInfo& _playerInfo;
    NetworkManager& _network;
    const PlayerCommunicatorDirectory& _directory;
    FrameWaits& _frames;
    const Clock& _clock;

    std::optional<Lobby> _lobby;
    ReactiveProperty<LobbyStates> _lobbyState{LobbyStates::NotConnected};
    LobbyError _lastLobbyError = LobbyError::None;
    float _heartbeatTimer = 0;
    float _lobbyUpdateTimer = 0;
    std::optional<double> _lastCleanup;
    ReactiveProperty<std::string> _relayReady;
    ReactiveProperty<bool> _isReachable{true};
    double _nextPossibleLobbyQuery = 0;
    double _nextPossibleJoinLobby = 0;
    double _nextPossibleQuickJoin = 0;
    std::vector<std::string> _createdLobbyIds;
    std::vector<std::string> _foundLobbyIds; // by the latest search, one after the other
    std::vector<std::string> _guests;        // of this host: who has a seat, and is here, or was in this match
    std::map<std::string, double> _absent;   // who has a seat, and since when he isn't here
    Task<> _question;                        // about who knocks: one at a time, for the host's calls are limited
    double _nextPossibleQuestion = 0;
    bool _isLeaveLobbyRequested = false;
    bool _handlingUpdate = false;
    CancelSource _upkeep; // of the present lobby: a wish to leave it does not wait for an answer
    CancelSource _ended;
    DisposableGroup _subscriptions;
};

template <class T>
Task<T> MPLobbyService::Ask(Task<T> call)
{
    const Task<T> answer = Wait(std::move(call), _ended.Token());
    answer.OnEnd([this, answer] { NoteWhetherReached(answer); });
    return answer;
}
