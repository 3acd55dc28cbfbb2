#include "party/MPPartyLevelManager.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "engine/container/Container.h"
#include "online/messages/Heard.h"
#include "party/MPPartyService.h"
#include "party/match/MPArenaConfig.h"
#include "party/match/MPGameSessionManager.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"
#include "ways/CampaignBattle.h"
#include "ways/CountFor.h"
#include "ways/StoryBefore.h"

MPPartyLevelManager::MPPartyLevelManager(Container& services)
    : _services(services),
      _sessions(services.Get<MPGameSessionManager>()),
      _players(services.Get<PlayerCommunicatorDirectory>()),
      _library(services.Get<Data::QvDataLibrary>()),
      _frames(services.Get<FrameWaits>()),
      _party(services.Get<MPPartyService>())
{
}

MPGameSession* MPPartyLevelManager::Session() const
{
    return _sessions.ActiveSession().Value();
}

bool MPPartyLevelManager::IsHostReady() const
{
    const MPGameSession* session = Session();
    const MPCommunicator* host = _players.HostCommunicator();
    return session && !session->IsHost() && host && host->IsReady();
}

std::optional<MPPartyLevelManager::Choice> MPPartyLevelManager::HostsChoice() const
{
    const MPCommunicator* host = _players.HostCommunicator();
    if (!host)
        return {};
    const std::string islandId = host->IslandId.Value().Text(), levelId = host->LevelId.Value().Text();
    if (islandId.empty() || levelId.empty()) // one is told before the other
        return {};
    const Choice choice{_library.Islands.TryGet(islandId), _library.Levels.TryGet(levelId)};
    if (!choice.Island)
        Log::Error(Format("Island {0} not found!", Heard{islandId}));
    else if (!choice.Level)
        Log::Error(Format("Level {0} not found!", Heard{levelId}));
    else
        return choice;
    return {};
}

Task<> MPPartyLevelManager::TellStory(const std::optional<Choice>& choice, CancelToken token) const
{
    return TellStoryBefore(choice ? Data::Text(choice->Level->DialogueOnEnteringId()) : "", _services, token);
}

Task<bool> MPPartyLevelManager::LaunchMatch(std::string islandId, std::string levelId, CancelToken token)
{
    if (!Session() || !Session()->IsHost() || !_sessions.TrySetCurrentLoadout())
        co_return false;
    Session()->SimSession().SetSessionState(SessionState::Initializing);
    _sessions.SetupArena(islandId, levelId);
    const TaskStatus story = co_await Outcome(TellStory(HostsChoice(), token));
    co_return EnterArena(story == TaskStatus::Completed ? HostsChoice() : std::nullopt);
}

Task<bool> MPPartyLevelManager::PrepareForMPMatch(CancelToken token)
{
    if (!Session() || Session()->IsHost() || !HostsChoice())
        co_return false;
    if (!IsHostReady()) { // who is late hears no story
        const Task<> battle = _frames.Until([this] { return IsHostReady(); }, token);
        const CancelSource story({token});
        const Disposable ending = battle.OnEnd([&story] { story.Cancel(); });
        co_await Outcome(TellStory(HostsChoice(), story.Token()));
        co_await battle;
    }
    const std::optional<Choice> choice = IsHostReady() ? HostsChoice() : std::nullopt;
    if (!choice || !_sessions.TrySetCurrentLoadout())
        co_return false;
    MPSimSession& simulation = Session()->SimSession();
    simulation.SetSessionState(SessionState::Initializing);
    ControlEvent_StartMatch start;
    start.NetworkPlayerNumber = simulation.LocalNetworkPlayerNumber;
    Session()->SendEvent(ControlEvent_StartMatch::EventName, start);
    co_return EnterArena(choice);
}

// The loading goes on after this. Where it can't even begin, the party is as before.
bool MPPartyLevelManager::EnterArena(const std::optional<Choice>& choice)
{
    std::optional<ArenaConfig> battle = choice ? GenerateMPArenaConfig(_services) : std::nullopt;
    if (battle) {
        CountFor(choice->Level, choice->Island, *battle);
        const Task<> way = EnterCampaignBattle(std::move(*battle), Data::Text(choice->Level->LevelId()), _services);
        way.Forget();
        if (way.Status() != TaskStatus::Failed)
            return true;
    }
    if (Session()) // it may have ended during the story
        Session()->SimSession().SetSessionState(SessionState::Idle);
    return false;
}

void MPPartyLevelManager::LeaveParty()
{
    _party.LeaveParty().Forget();
}
