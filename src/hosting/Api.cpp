#include "hosting/Api.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Log.h"

namespace
{
constexpr std::size_t MostNewsBytes = 64 * 1024;

template <class T>
ServiceReply ToReply(const ::Answer<T>& answer)
{
    if (answer)
        return {200, WriteJson(*answer)};
    return {answer.Why().Status, WriteJson(answer.Why().Why)};
}

ServiceReply Refused(int status, std::string why)
{
    return ToReply<NoContent>(Refuse(status, std::move(why)));
}

std::int64_t UnixMilliseconds(const Clock& clock)
{
    return std::chrono::duration_cast<std::chrono::milliseconds>(clock.UtcNow().time_since_epoch()).count();
}

NewsAnswer News(const ServiceSettings& settings)
{
    const auto text = Files::Read(settings.Folder + "/news.json"); // who writes it need not start anything anew
    const Result<NewsAnswer> news = text ? ReadJson<NewsAnswer>(*text, MostNewsBytes) : Refusal("There is no news.");
    return news ? *news : NewsAnswer();
}
} // namespace

Api::Api(IStore& store, const Clock& clock, const ServiceSettings& settings)
    : Relay(clock, store, settings.PublicAddress),
      _accounts(store, clock, settings),
      _lobbies(store, clock, settings),
      _calls(clock, settings.CallsPerSecond, settings.CallsPerSecond * 2),
      _settings(settings),
      _clock(clock)
{
    AddCalls();
}

template <class Request, class Answering>
Api::Function Api::Reading(Answering answer)
{
    return [answer](const Caller& caller, const std::string& body) {
        const Result<Request> request = ReadJson<Request>(body, MostRequestBytes);
        return request ? ToReply(answer(caller, *request)) : Refused(400, "The request can't be read.");
    };
}

void Api::AddCalls()
{
    _forEverybody = {
        {"signin", Reading<SignInRequest>([this](const Caller& caller, const SignInRequest& request) {
             return _accounts.SignIn(request, caller.Address);
         })},
        {"time", Reading<NoContent>([this](const Caller&, const NoContent&) {
             return ::Answer<TimeAnswer>(TimeAnswer{UnixMilliseconds(_clock)});
         })},
        {"news",
         Reading<NoContent>([this](const Caller&, const NoContent&) { return ::Answer<NewsAnswer>(News(_settings)); })},
    };
    _forPlayers = {
        {"lobby/create", Reading<LobbyDraft>([this](const Caller& caller, const LobbyDraft& draft) {
             return _lobbies.Create(caller.Player, draft);
         })},
        {"lobby/query", Reading<LobbySearch>([this](const Caller& caller, const LobbySearch& search) {
             return _lobbies.Query(caller.Player, search);
         })},
        {"lobby/quickjoin", Reading<LobbySearch>([this](const Caller& caller, const LobbySearch& search) {
             return _lobbies.QuickJoin(caller.Player, search);
         })},
        {"lobby/join", Reading<LobbyJoin>([this](const Caller& caller, const LobbyJoin& join) {
             return _lobbies.Join(caller.Player, caller.Address, join);
         })},
        {"lobby/get", Reading<LobbyReference>([this](const Caller& caller, const LobbyReference& lobby) {
             return _lobbies.Get(caller.Player, lobby.Id);
         })},
        {"lobby/update", Reading<LobbyChange>([this](const Caller& caller, const LobbyChange& change) {
             return _lobbies.Update(caller.Player, change);
         })},
        {"lobby/player", Reading<LobbyReference>([this](const Caller& caller, const LobbyReference& allocation) {
             return _lobbies.UpdatePlayer(caller.Player, allocation);
         })},
        {"lobby/remove", Reading<LobbyReference>([this](const Caller& caller, const LobbyReference& who) {
             return _lobbies.Remove(caller.Player, who);
         })},
        {"lobby/heartbeat", Reading<LobbyReference>([this](const Caller& caller, const LobbyReference& lobby) {
             return _lobbies.Heartbeat(caller.Player, lobby.Id);
         })},
        {"lobby/delete", Reading<LobbyReference>([this](const Caller& caller, const LobbyReference& lobby) {
             return _lobbies.Delete(caller.Player, lobby.Id);
         })},
        {"lobby/joined", Reading<NoContent>([this](const Caller& caller, const NoContent&) {
             return ::Answer<LobbyIds>(_lobbies.Joined(caller.Player));
         })},
        {"relay/allocate", Reading<RelayRequest>([this](const Caller& caller, const RelayRequest& request) {
             return Relay.Allocate(caller.Player, request);
         })},
        {"relay/code", Reading<RelayRequest>([this](const Caller& caller, const RelayRequest& request) {
             return Relay.Code(caller.Player, request);
         })},
        {"relay/join", Reading<RelayRequest>([this](const Caller& caller, const RelayRequest& request) {
             return Relay.Join(caller.Player, request);
         })},
    };
}

ServiceReply Api::Reply(const ServiceCall& call)
{
    try {
        return Answer(call);
    } catch (const std::exception& exception) {
        Log::Exception(exception);
        return Refused(503, "The services are disturbed.");
    }
}

ServiceReply Api::Answer(const ServiceCall& call)
{
    if (const auto found = _forEverybody.find(call.Name); found != _forEverybody.end())
        return _calls.Take(call.Address) ? found->second({"", call.Address}, call.Body)
                                         : Refused(429, "Too many calls.");
    const auto found = _forPlayers.find(call.Name);
    if (found == _forPlayers.end())
        return Refused(404, "There is no such call.");
    const std::optional<std::string> player = _accounts.PlayerOf(call.Token);
    if (!player)
        return Refused(401, "Sign in first.");
    if (!_calls.Take(*player))
        return Refused(429, "Too many calls.");
    return found->second({*player, call.Address}, call.Body);
}
