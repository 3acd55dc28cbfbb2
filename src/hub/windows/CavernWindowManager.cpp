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
    _services = &services;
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
    co_await _services->Get<FrameWaits>().Delay(MillisecondsToArrive, DelayClock::Unscaled, Token());
    _isHome = true;
    ShowPopup();
}

// Not over something that the player has opened meanwhile.
void CavernWindowManager::ShowPopup()
{
    const bool isBusy = !IsActive() || _services->Get<ModalUI>().ModalCount() > 0 ||
                        _services->Get<CavernHubFocusManager>().FocusedObject().Value();
    if (_isHome && !_shownPopup && !isBusy)
        _shownPopup = TryShowCavern() || TryShowNews() || TryShowSurvey();
}

bool CavernWindowManager::TryShowCavern()
{
    const auto& profile = _services->Get<ILocalProfile>();
    const std::string& current = profile.CurrentCavernId().Value();
    const auto& unvisited = profile.UnvisitedCavernIds();
    const auto found = std::ranges::find_if(unvisited, [&current](const std::string& id) { return id != current; });
    if (current.empty() || found == unvisited.end())
        return false;
    ShowCavernUnlocked(Object(), *found);
    return true;
}

bool CavernWindowManager::TryShowNews()
{
    bool& isShown = _services->Get<bool>(ShownNews);
    if (isShown || _readyNewsEntries.empty())
        return false;
    isShown = true;
    ShowNews(Object(), _readyNewsEntries);
    return true;
}

bool CavernWindowManager::TryShowSurvey()
{
    std::optional<SurveyInfo> due; // the last one
    for (const auto& [id, survey] : _services->Get<SurveyManager>().AvailableSurveys())
        if (IsDue(survey))
            due = survey;
    if (due)
        ShowSurvey(Object(), *due);
    return due.has_value();
}

bool CavernWindowManager::IsDue(const SurveyInfo& survey)
{
    auto& counts = _services->Get<LocalTempSave>();
    const bool isOnline = survey.DisplayRequirements == SurveyInfo::Requirements::MPNumEncounters;
    if (isOnline ? counts.NumMPEncountersPlayed() < OnlineBattlesToSurvey
                 : counts.NumSPEncountersPlayed() < BattlesToSurvey)
        return false;
    if (isOnline)
        counts.ResetMPEncounters();
    else
        counts.ResetSPEncounters();
    return true;
}
