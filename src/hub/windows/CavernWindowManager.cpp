#include "hub/windows/CavernWindowManager.h"

#include "engine/container/Container.h"
#include "hub/focus/CavernHubFocusManager.h"
#include "hub/windows/HubWindows.h"
#include "hub/windows/SurveyManager.h"
#include "look/windows/ModalUI.h"
#include "menus/world/WorldMap.h"
#include "profile/LocalProfile.h"
#include "profile/saves/LocalTempSave.h"
#include "reactive/FrameWaits.h"

namespace
{
constexpr double MillisecondsToArrive = 1500;
constexpr int BattlesToSurvey = 10, OnlineBattlesToSurvey = 9;
} // namespace

void CavernWindowManager::Inject(Container& services)
{
    _frames = &services.Get<FrameWaits>();
    _modals = &services.Get<ModalUI>();
    _focus = &services.Get<CavernHubFocusManager>();
    _profile = &services.Get<ILocalProfile>();
    _hasShownNews = &services.Get<bool>(ShownNews);
    _surveys = &services.Get<SurveyManager>();
    _counts = &services.Get<LocalTempSave>();
    services.Get<GameNewsProvider>()
        .NewsEntries()
        .Subscribe([this](const std::vector<GameNewsEntry>& entries) {
            _readyNewsEntries = entries;
            ShowPopup();
        })
        .AddTo(*this);
}

Task<> CavernWindowManager::ShowOnceArrived()
{
    co_await _frames->Delay(MillisecondsToArrive, DelayClock::Unscaled, Token());
    _isHome = true;
    ShowPopup();
}

// Not over something that the player has opened meanwhile.
void CavernWindowManager::ShowPopup()
{
    const bool isBusy = !IsActive() || _modals->ModalCount() > 0 || _focus->FocusedObject().Value();
    if (_isHome && !_shownPopup && !isBusy)
        _shownPopup = TryShowCavern() || TryShowNews() || TryShowSurvey();
}

bool CavernWindowManager::TryShowCavern()
{
    const std::string& current = _profile->CurrentCavernId().Value();
    const auto& unvisited = _profile->UnvisitedCavernIds();
    const auto found = std::ranges::find_if(unvisited, [&current](const std::string& id) { return id != current; });
    if (current.empty() || found == unvisited.end())
        return false;
    ShowCavernUnlocked(Object(), *found);
    return true;
}

bool CavernWindowManager::TryShowNews()
{
    if (*_hasShownNews || _readyNewsEntries.empty())
        return false;
    *_hasShownNews = true;
    ShowNews(Object(), _readyNewsEntries);
    return true;
}

bool CavernWindowManager::TryShowSurvey()
{
    std::optional<SurveyInfo> due; // the last one
    for (const auto& [id, survey] : _surveys->AvailableSurveys())
        if (IsDue(survey))
            due = survey;
    if (due)
        ShowSurvey(Object(), *due);
    return due.has_value();
}

bool CavernWindowManager::IsDue(const SurveyInfo& survey)
{
    const bool isOnline = survey.DisplayRequirements == SurveyInfo::Requirements::MPNumEncounters;
    if (isOnline ? _counts->NumMPEncountersPlayed() < OnlineBattlesToSurvey
                 : _counts->NumSPEncountersPlayed() < BattlesToSurvey)
        return false;
    if (isOnline)
        _counts->ResetMPEncounters();
    else
        _counts->ResetSPEncounters();
    return true;
}
