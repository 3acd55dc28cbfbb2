#include "party/lobby/MPLobbyService.h"

#include "base/Log.h"
#include "base/Text.h"
#include "online/messages/Heard.h"
#include "party/account/LocalSavePlayerInfoService.h"
#include "party/services/IAuthService.h"
#include "party/services/ILobbyService.h"
#include "party/services/ServiceFailure.h"

#include <charconv>
#include <cmath>

namespace
{
constexpr double JoinedLobbiesSeconds = 30;
constexpr double JoinSeconds = 3.5;
constexpr double QuerySeconds = 5;
constexpr double QuickJoinSeconds = 10.5;
constexpr int NoSuchLobby = 404; // what who wants to join is refused with
constexpr int LobbyIsFull = 409;
constexpr int NotReached = 0;
constexpr int Disturbed = 5; // hundred and something

LobbyError WhyNotIn(const ServiceFailure& failure)
{
    const bool isClosed = failure.Reason == NoSuchLobby || failure.Reason == LobbyIsFull;
    return isClosed ? LobbyError::NoLobbyFound : LobbyError::ApiError;
}

template <class Number>
std::optional<Number> Parse(const std::string& text)
{
    Number number = 0;
    const char* end = text.data() + text.size();
    const auto [stopped, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stopped == end ? std::optional(number) : std::nullopt;
}

using QueryField = MPLobbyService::QueryField;
LobbyFilter OfBuild(std::int64_t version)
{
    return {MPLobbyService::ToFieldOptions(QueryField::BuildVersion), LobbyComparison::Equal, std::to_string(version)};
}
LobbyFilter OnIsland(const std::string& island)
{
    return {MPLobbyService::ToFieldOptions(QueryField::Island), LobbyComparison::Equal, island};
}
LobbyFilter UpToAct(int act)
{
    return {MPLobbyService::ToFieldOptions(QueryField::Act), LobbyComparison::LessOrEqual, std::to_string(act)};
}
} // namespace

std::string MPLobbyService::ToFieldOptions(QueryField field)
{
    switch (field) {
    case QueryField::Realm:
        return "S1";
    case QueryField::Island:
        return "S2";
    case QueryField::Act:
        return "N1";
    case QueryField::BuildVersion:
        return "N2";
    }
    throw std::invalid_argument("There is no such field to search for.");
}

std::string LobbyInfo::ToString() const
{
    return Format("{0} of {1}: {2}, act {3}, build {4}", Heard{LobbyName}, Heard{LobbyOwnerName}, Heard{IslandId}, Act,
                  BuildVersion);
}

std::optional<std::string> MPLobbyService::ConnectedLobbyName() const
{
    const LobbyEntry* name = _lobby ? _lobby->Find(kLobbyName) : nullptr;
    return name ? std::optional(name->Value) : std::nullopt;
}

std::optional<LobbyInfo> MPLobbyService::TryGetCurrentLobbyInfo(const Lobby& lobby)
{
    const LobbyEntry* name = lobby.Find(kLobbyName);
    const LobbyEntry* owner = lobby.Find(kLobbyOwnerData);
    const LobbyEntry* island = lobby.Find(kIslandData);
    const LobbyEntry* act = lobby.Find(kActData);
    const LobbyEntry* build = lobby.Find(kBuildVersion);
    if (!name || !owner || !island || !act || !build)
        return {};
    const auto actNumber = Parse<std::int32_t>(act->Value);
    const auto buildNumber = Parse<std::int64_t>(build->Value);
    if (!actNumber || !buildNumber) {
        Log::Warning("A lobby's act or build version is no number.");
        return {};
    }
    return LobbyInfo{name->Value, owner->Value, island->Value, *actNumber, *buildNumber};
}

LobbyPlayer MPLobbyService::CreatePlayer() const
{
    return {_auth.PlayerId(), {{kPlayerName, _playerInfo.Username().Value(), LobbyVisibility::Member}}};
}

// ---------------------------------------------------------------- windows

Task<> MPLobbyService::WaitFor(double window, CancelToken token)
{
    const double seconds = std::floor(window - _clock.RealTime());
    if (seconds > 0)
        co_await Outcome(_frames.Delay(seconds * 1000, DelayClock::Game, token));
}

// ---------------------------------------------------------------- whether anybody answers

Task<> MPLobbyService::Knock()
{
    co_await Outcome(Ask(_service.Joined()));
}

// A refusal is an answer, too; "try again" is none.
void MPLobbyService::NoteWhetherReached(const Task<>& call)
{
    if (call.Status() == TaskStatus::Cancelled)
        return;
    try {
        call.ThrowUnlessCompleted();
        _isReachable.Set(true);
    } catch (const ServiceFailure& failure) {
        _isReachable.Set(failure.Reason != NotReached && failure.Reason / 100 != Disturbed);
    }
}

// ---------------------------------------------------------------- making, finding and joining

void MPLobbyService::Enter(Lobby lobby)
{
    _lobby = std::move(lobby);
    _lastLobbyError = LobbyError::None;
    _lobbyState.Set(LobbyStates::Connected);
}

void MPLobbyService::Take(const Lobby& answer)
{
    if (!_lobby || answer.Id != _lobby->Id || answer.Version < _lobby->Version)
        return;
    _lobby = answer;
    if (const LobbyEntry* code = answer.Find(kRelayCodeData))
        _relayReady.Set(code->Value);
}

void MPLobbyService::Fail(const std::exception& cause, LobbyError error)
{
    Log::Information(cause.what()); // the player is told
    _lastLobbyError = error;
    _lobbyState.Set(LobbyStates::Error);
}

Task<> MPLobbyService::LeaveJoinedLobbies(std::string butFor)
{
    if (_lastCleanup && _clock.RealTime() - *_lastCleanup < JoinedLobbiesSeconds)
        co_return;
    _lastCleanup = _clock.RealTime();
    try {
        for (const std::string& id : co_await Ask(_service.Joined())) {
            if (id == butFor)
                continue;
            Log::Information("Removing from lobby: " + id);
            if (co_await Outcome(Ask(_service.RemovePlayer(id, _auth.PlayerId()))) == TaskStatus::Failed)
                Log::Warning("Lobby not found: " + id);
        }
    } catch (const ServiceFailure& failure) {
        Log::Exception(failure);
    }
}

Task<> MPLobbyService::CreateLobby(std::string lobbyName, int level, int maxPlayers, bool isPrivate, std::string island,
                                   int act)
{
    using enum LobbyVisibility;
    const LobbyDraft draft{
        .Name = lobbyName,
        .MaxPlayers = maxPlayers,
        .IsPrivate = isPrivate,
        .Player = CreatePlayer(),
        .Data = {
            {kLobbyName, lobbyName, Public},
            {kLobbyOwnerData, _playerInfo.Username().Value(), Public},
            {kLobbyOwnerLevel, std::to_string(level), Public},
            {kIslandData, island, Public, ToIndexOptions(QueryField::Island)},
            {kActData, std::to_string(act), Public, ToIndexOptions(QueryField::Act)},
            {kBuildVersion, std::to_string(MPVersion), Public, ToIndexOptions(QueryField::BuildVersion)},
            {kRealmIdData, island, Public, ToIndexOptions(QueryField::Realm)}}}; // by which the list groups lobbies
    co_await LeavingEnds();
    Cleanup();
    co_await LeaveJoinedLobbies();
    try {
        Lobby lobby = co_await Ask(_service.Create(draft));
        _createdLobbyIds.push_back(lobby.Id);
        Enter(std::move(lobby));
    } catch (const ServiceFailure& failure) {
        Fail(failure, LobbyError::ApiError);
    }
}

Task<std::optional<std::vector<Lobby>>> MPLobbyService::QueryLobbies(std::string island, int act)
{
    std::vector<LobbyFilter> filters{OfBuild(MPVersion), {"AvailableSlots", LobbyComparison::Greater, "0"}};
    if (!island.empty())
        filters.push_back(OnIsland(island));
    if (act >= 0)
        filters.push_back(UpToAct(act));
    try {
        std::vector<Lobby> found = co_await Ask(_service.Query(std::move(filters)));
        _nextPossibleLobbyQuery = After(QuerySeconds);
        for (const Lobby& lobby : found)
            Log::Detail("Found lobby: {0}", Heard{lobby.Name});
        co_return found;
    } catch (const ServiceFailure& failure) {
        Fail(failure, LobbyError::ApiError);
    }
    co_return std::nullopt;
}

Task<std::optional<LostParty>> MPLobbyService::FindLostParty(std::optional<Lobby> known)
{
    LostParty lost;
    try {
        for (const std::string& id : co_await Ask(_service.Joined())) {
            if (_lobby) // he has gone into another one meanwhile
                break;
            Lobby lobby = known && known->Id == id ? *known : co_await Ask(_service.Get({.Id = id}));
            const std::optional<LobbyInfo> info = TryGetCurrentLobbyInfo(lobby);
            if (lobby.HostId == _auth.PlayerId()) {
                lost.HasLed |= std::ranges::find(_createdLobbyIds, id) == _createdLobbyIds.end();
                co_await Ask(_service.Delete(id)); // so that nobody waits for him
            } else if (info && info->BuildVersion == MPVersion) {
                lost.Joined = std::move(lobby);
            }
        }
    } catch (const ServiceFailure&) {
        co_return std::nullopt;
    }
    co_return lost;
}

Task<> MPLobbyService::JoinLobby(Lobby lobby)
{
    co_await LeavingEnds();
    Cleanup();
    co_await LeaveJoinedLobbies(lobby.Id);
    try {
        Lobby joined = co_await Ask(_service.JoinById(lobby.Id, CreatePlayer()));
        _nextPossibleJoinLobby = After(JoinSeconds);
        if (joined.Data.empty())
            _lobby = std::move(joined);
        else
            Enter(std::move(joined));
    } catch (const ServiceFailure& failure) {
        Fail(failure, WhyNotIn(failure));
    }
}

Task<bool> MPLobbyService::JoinLobby(std::string roomCode)
{
    co_await LeavingEnds();
    Cleanup();
    co_await LeaveJoinedLobbies();
    try {
        Lobby joined = co_await Ask(_service.JoinByCode(roomCode, CreatePlayer()));
        _nextPossibleJoinLobby = After(JoinSeconds);
        const std::optional<LobbyInfo> info = TryGetCurrentLobbyInfo(joined);
        if (info && info->BuildVersion == MPVersion) {
            Enter(std::move(joined));
            co_return true;
        }
        co_await Ask(_service.RemovePlayer(joined.Id, _auth.PlayerId()));
        _lastLobbyError = info ? LobbyError::BuildVersionMismatch : LobbyError::LobbyDataMissing;
        _lobbyState.Set(LobbyStates::Error);
    } catch (const ServiceFailure& failure) {
        Fail(failure, WhyNotIn(failure));
    }
    co_return false;
}

Task<bool> MPLobbyService::QuickJoinLobby(std::string island, int act, bool elsewhere)
{
    std::vector<LobbyFilter> filters{UpToAct(act), OfBuild(MPVersion)};
    if (!island.empty())
        filters.push_back(OnIsland(island));
    if (!elsewhere)
        _foundLobbyIds.clear();
    co_await LeavingEnds();
    try {
        Lobby joined = co_await Ask(_service.QuickJoin(CreatePlayer(), filters, _foundLobbyIds));
        if (joined.HostId == _auth.PlayerId()) { // his own, from a game that ended without a word: nobody is there
            co_await Ask(_service.Delete(joined.Id));
            joined = co_await Ask(_service.QuickJoin(CreatePlayer(), filters, _foundLobbyIds));
        }
        _nextPossibleQuickJoin = After(QuickJoinSeconds);
        _foundLobbyIds.push_back(joined.Id);
        const std::optional<LobbyInfo> info = TryGetCurrentLobbyInfo(joined);
        if (info) {
            Log::Information("joining lobby: " + info->ToString());
            Enter(std::move(joined));
            co_return true;
        }
        _lobby = std::move(joined);
        _lastLobbyError = LobbyError::LobbyDataMissing;
        _lobbyState.Set(LobbyStates::Error);
    } catch (const ServiceFailure& failure) {
        Log::Information("Did not find any lobby to join");
        Fail(failure, failure.Reason == NoOpenLobbies ? LobbyError::NoLobbyFound : LobbyError::ApiError);
    }
    co_return false;
}
