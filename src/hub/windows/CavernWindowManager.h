#pragma once
#include "engine/scene/Component.h"
#include "party/account/GameNewsProvider.h"

class CavernHubFocusManager;
class FrameWaits;
class LocalProfile;
class LocalTempSave;
class ModalUI;
class SurveyManager;
struct SurveyInfo;

// When the player has come home, the hub says one thing at most: that a new cavern is open, else what is new, else it
// asks for the player's opinion.
class CavernWindowManager final : public Component
{
public:
    static constexpr const char* ShownNews = "shown_news"; // the id of a flag that lasts as long as the game runs

    void Inject(Container& services) override;
    void OnEnable() override { ShowOnceArrived().Forget(); } // also from another room, or from an island's screen

private:
    Task<> ShowOnceArrived();
    void ShowPopup();
    bool TryShowCavern();
    bool TryShowNews();
    bool TryShowSurvey();
    bool IsDue(const SurveyInfo& survey); // and counts from 0 again if so

    FrameWaits* _frames = nullptr;
    const ModalUI* _modals = nullptr;
    const CavernHubFocusManager* _focus = nullptr;
    const LocalProfile* _profile = nullptr;
    bool* _hasShownNews = nullptr;
    const SurveyManager* _surveys = nullptr;
    LocalTempSave* _counts = nullptr;
    std::vector<GameNewsEntry> _readyNewsEntries;
    bool _isHome = false; // the camera stands still
    bool _shownPopup = false;
};
