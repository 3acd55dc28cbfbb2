#include "menus/party/HostsWay.h"

#include "base/Text.h"
#include "encounters/CampaignProgress.h"
#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "look/tooltips/WhyLocked.h"
#include "menus/islands/UIIsland.h"
#include "menus/navigation/NavPanelManager.h"
#include "menus/parts/FaceDisc.h"
#include "menus/party/LobbyController.h"
#include "menus/party/PlayerFigure.h"
#include "party/MPPartyLevelManager.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"
#include "reactive/Combine.h"
#include "schema/design_generated.h"

namespace
{
constexpr float SecondsOfCall = 7;

Observable<HostsWay> WayOf(MPCommunicator* host)
{
    if (!host || host->IsOwner())
        return Just(HostsWay::Choosing);
    return CombineLatest(
        [](const std::string& level, bool isReady) {
            return level.empty() ? HostsWay::Choosing : isReady ? HostsWay::Fighting : HostsWay::SetOut;
        },
        host->ChosenLevel(), host->IsReadyObservable());
}

class HostsCall final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Button* Tab = nullptr; // set by the template, like the next one
    Image* Face = nullptr; // of the host

    void Inject(Container& services) override
    {
        _screens = &services.Get<NavPanelManager>();
        _room = &services.Get<ReactiveProperty<MainMenuTab>>();
        _island = &services.Get<UIIsland>();
        CombineLatest([](HostsWay way, const std::string& waiting) { return std::pair(way, !waiting.empty()); },
                      FollowHost(services), services.Get<LobbyController>().WaitingFriend())
            .Subscribe([this](const std::pair<HostsWay, bool>& call) { Show(call.first, call.second); })
            .AddTo(*this);
    }
    // Once the screen is there.
    void Update() override
    {
        if (!std::exchange(_isNew, false))
            return;
        PlaySound(Object(), "notice");
        const MPCommunicator* host = Object().Services().Get<PlayerCommunicatorDirectory>().HostCommunicator();
        if (!host || IsHostInSight())
            return;
        ShowNoteAbove(*Tab,
                      Format("{0} calls you to {1}!",
                             UIOpponentInfoPanel::Shortened(host->PlayerInformation().PlayerDisplayName.Value().Text()),
                             NameHostsStage(Object().Services())),
                      SecondsOfCall);
    }

private:
    // These screens tell what he does.
    bool IsHostInSight() const
    {
        return _screens->AtRoot() ? _room->Value() == MainMenuTab::Multiplayer
                                  : _screens->GetActivePanel() == _island->Screen;
    }
    void Show(HostsWay way, bool isWaitedFor)
    {
        Object().SetActive(way != HostsWay::Choosing || isWaitedFor);
        Face->Picture = FindPicture(Object(), "Pictures/hud/crown"); // nobody knows what a friend elsewhere plays
        const MPCommunicator* host = Object().Services().Get<PlayerCommunicatorDirectory>().HostCommunicator();
        const bool isCalling = way != HostsWay::Choosing && host, wasCalling = std::exchange(_isCalling, isCalling);
        if (!isCalling)
            return;
        const auto& player = host->PlayerInformation();
        Face->Picture = FindPlayerFigure(Object(), player.Loadout.Value().Value.Gorvald.ResId, host->PlayerNumber());
        _isNew = _isNew || !wasCalling;
    }

    const NavPanelManager* _screens = nullptr;
    const ReactiveProperty<MainMenuTab>* _room = nullptr;
    const UIIsland* _island = nullptr;
    bool _isCalling = false;
    bool _isNew = false; // the call, which nobody has heard yet
};
} // namespace

Observable<HostsWay> FollowHost(Container& services)
{
    return services.Get<PlayerCommunicatorDirectory>().HostCommunicatorObservable().Map(WayOf).FollowLatest();
}

std::string NameHostsStage(Container& services)
{
    const auto choice = services.Get<MPPartyLevelManager>().HostsChoice();
    if (!choice)
        return "";
    const auto place = CampaignProgress::PlaceOf(Data::Text(choice->Level->LevelId()), *choice->Island);
    return Data::Text(choice->Island->IslandName()) + " - Stage " + (place ? std::to_string(*place + 1) : "");
}

void AddHostsCall(Button& tab)
{
    Image& face = AddFaceDisc(tab.Object(), "Call");
    SceneObject& disc = *face.Object().Parent();
    disc.Rect()->SetAnchoredPosition({-4, -24}); // clear of the tab above
    disc.Add<Breathing>();
    disc.AddWith<HostsCall>([&](HostsCall& made) {
        made.Tab = &tab;
        made.Face = &face;
    });
}
