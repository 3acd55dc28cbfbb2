#include "hud/match/PartnerSign.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/parts/UIOpponentInfoPanel.h"

namespace
{
constexpr Vector2 Size{348, 72};
constexpr Vector2 BesideEnergy{196, 0};
constexpr double SecondsOfWelcome = 5;
constexpr double SecondsUnnoticed = 1.5;

const ArenaPlayer* FindPartner(const ArenaTeamManager& teams)
{
    for (const ArenaPlayer* player : teams.ActiveArenaPlayers()) {
        const ArenaPlayerConfig* config = teams.GetArenaPlayerConfig(player->PlayerNumber());
        if (config->PlayerType == QvSim::PlayerType::HumanPlayer && !config->IsLocalHumanPlayer)
            return player;
    }
    return nullptr;
}
} // namespace

void PartnerSign::Inject(Container& services)
{
    _services = &services;
    services.Get<ArenaController>().UpdateAppearance().Subscribe([this] { Refresh(); }).AddTo(*this);
}

// The battle stands still until the host is heard again, or has gone.
void PartnerSign::Update()
{
    const double now = _services->Get<Clock>().UnscaledTime();
    if (!_partner || !_isThere || now - _lastFrame < SecondsUnnoticed ||
        _services->Get<IReadOnlyArenaObservables>().IsGameOver().Value())
        return;
    News->Set("can't be reached just now");
    _newsEnds = now;
}

void PartnerSign::Refresh()
{
    _lastFrame = _services->Get<Clock>().UnscaledTime();
    if (!_partner) {
        _partner = FindPartner(_services->Get<ArenaTeamManager>());
        if (!_partner)
            return;
        Introduce(*_partner);
    }
    if (const bool isThere = !_partner->Player.AI; isThere != _isThere)
        Tell(isThere);
    if (_newsEnds != 0 && _services->Get<Clock>().UnscaledTime() > _newsEnds) {
        _newsEnds = 0;
        News->Set("fights with you");
    }
}

void PartnerSign::Introduce(const ArenaPlayer& partner)
{
    const ArenaPlayerConfig& config = *_services->Get<ArenaTeamManager>().GetArenaPlayerConfig(partner.PlayerNumber());
    Plate->SetActive(true);
    const ArenaPlayerBehaviourConfig& brings = config.ArenaPlayerBehaviourConfig; // a Gorvald for sure
    Partner->Configure(config.Name.empty() ? "Your friend" : config.Name, brings.PlayerLevel,
                       _services->Get<ArenaAssetLibrary>().GorvaldIcons.TryGet(
                           brings.PlayerItemLoadout.Gorvald->ResourceId, config.Colors->ColorTexture));
}

void PartnerSign::Tell(bool isThere)
{
    _isThere = isThere;
    News->Set(isThere ? "is back!" : "left: a computer plays on");
    Partner->Portrait->Tint = isThere ? Colors::White : Look::Dull;
    _newsEnds = isThere ? _services->Get<Clock>().UnscaledTime() + SecondsOfWelcome : 0;
    PlaySound(Object(), "notice");
}

PartnerSign& AddPartnerSign(SceneObject& hud)
{
    SceneObject& object = hud.AddChild("Partner");
    object.Rect()->Place(Anchor::UpperLeft, BesideEnergy, Size);
    SceneObject& plate = object.AddChild("Plate");
    plate.Rect()->Fill();
    AddSheet(plate, "Sheet", "Pictures/panels/panel_dark");
    Image& portrait = AddPicture(plate, "Portrait", PicturePtr(), {});
    portrait.Rect().Place(Anchor::Left, {10, 2}, {56, 56});
    Text& name = AddWords(plate, "Name", "", 26, Look::Paper);
    name.Rect().Place(Anchor::UpperLeft, {78, -6}, {Size.X - 92, 32});
    Text& news = AddWords(plate, "News", "fights with you", 20, Look::Paper);
    news.Rect().Place(Anchor::UpperLeft, {78, -36}, {Size.X - 92, 26});
    for (Text* line : {&name, &news})
        line->Style.Alignment = TextAlignment::Left;
    plate.SetActive(false);
    return object.AddWith<PartnerSign>([&](PartnerSign& made) {
        made.Plate = &plate;
        made.Partner = &plate.AddWith<UIOpponentInfoPanel>([&](UIOpponentInfoPanel& panel) {
            panel.UsernameText = &name;
            panel.Portrait = &portrait;
        });
        made.News = &news;
    });
}
