#include "menus/party/HostsWay.h"

#include "encounters/CampaignProgress.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "party/MPPartyLevelManager.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"
#include "reactive/Combine.h"
#include "schema/design_generated.h"

namespace
{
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

    SceneObject* Sign = nullptr; // set by the template

    void Inject(Container& services) override
    {
        FollowHost(services)
            .Subscribe([this](HostsWay way) {
                Sign->SetActive(way != HostsWay::Choosing);
                if (way == HostsWay::SetOut)
                    PlaySound(Object(), "notice");
            })
            .AddTo(*this);
    }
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

void AddHostsCall(SceneObject& tab)
{
    SceneObject& sign = AddPicture(tab, "Call", "Pictures/hud/alert", {}).Object();
    sign.Rect()->Place(Anchor::UpperRight, {4, 4}, {44, 44});
    sign.Add<Breathing>();
    tab.AddWith<HostsCall>([&sign](HostsCall& made) { made.Sign = &sign; });
}
