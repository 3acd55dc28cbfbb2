#include "party/match/MPGameSessionManager.h"

#include "encounters/ArenaEncounterGenerationService.h"
#include "engine/container/Container.h"
#include "party/MPPartyService.h"
#include "party/account/LocalSavePlayerInfoService.h"

MPGameSessionManager::MPGameSessionManager(Container& services)
    : _profile(services.Get<const LocalProfile>()),
      _playerInfo(services.Get<IReadOnlyOnlinePlayerInfo>()),
      _encounters(services.Get<ArenaEncounterGenerationService>()),
      _directory(services.Get<PlayerCommunicatorDirectory>())
{
    services.Get<MPPartyService>()
        .ObservableStatus
        .Subscribe([this](MPPartyService::SearchPartyStatus status) {
            if (status == MPPartyService::SearchPartyStatus::Disconnected)
                ClearActiveSession();
        })
        .AddTo(_ties);
}

Observable<MPGameSession*> MPGameSessionManager::HasActiveSessionReactiveProperty() const
{
    return _active.Filter([](const MPGameSession* session) { return session != nullptr; });
}

void MPGameSessionManager::ClearActiveSession()
{
    const std::unique_ptr<MPGameSession> ending = std::move(_session); // it still stands when others hear of its end
    _active.Set(nullptr);
}

bool MPGameSessionManager::TryInitializeMPSession()
{
    MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    if (!own)
        return false;
    ClearActiveSession();
    _session = std::make_unique<MPGameSession>(_directory);
    _session->OnSessionEnded.Subscribe([this] { ClearActiveSession(); });
    _active.Set(_session.get());
    own->PlayerInformation().TrySetDisplayName(_playerInfo.Username().Value());
    return TrySetCurrentLoadout();
}

bool MPGameSessionManager::TrySetCurrentLoadout()
{
    MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    const PlayerItemLoadout loadout = GetPlayerLoadout(0);
    if (!own || !loadout.Gorvald)
        return false;
    own->PlayerInformation().SetLoadOut({loadout.CreatePlayerLoadoutMessageData(_profile.PlayerLevel())});
    return true;
}

PlayerItemLoadout MPGameSessionManager::GetPlayerLoadout(int savedLoadoutIndex) const
{
    return _encounters.GetLocalPlayerItemLoadout(_profile, savedLoadoutIndex);
}

void MPGameSessionManager::SetupArena(const std::string& islandId, const std::string& levelId)
{
    if (_session)
        _session->SetupArena(islandId, levelId);
}
