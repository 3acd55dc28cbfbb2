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
    _active.Set(_session.get());
    own->PlayerInformation().TrySetDisplayName(_playerInfo.Username().Value());
    return TrySetCurrentLoadout();
}

bool MPGameSessionManager::TrySetCurrentLoadout()
{
    MPCommunicator* own = _directory.OwnPlayerCommunicator.Value();
    const PlayerItemLoadout loadout = _encounters.GetLocalPlayerItemLoadout(_profile);
    if (!own || !loadout.Gorvald)
        return false;
    own->PlayerInformation().SetLoadOut({loadout.CreatePlayerLoadoutMessageData(_profile.PlayerLevel())});
    return true;
}

void MPGameSessionManager::SetupArena(const std::string& islandId, const std::string& levelId)
{
    if (_session)
        _session->SetupArena(islandId, levelId);
}
