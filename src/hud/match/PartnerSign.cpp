#include "hud/match/PartnerSign.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "online/session/NetworkManager.h"

namespace
{
constexpr Vector2 Size{348, 72};
constexpr Vector2 BesideEnergy{196, 0};
constexpr double SecondsOfWelcome = 5;
constexpr double SecondsUnnoticed = 1.5;

bool IsFriend(const ArenaPlayerConfig& config)
{
    return config.PlayerType == QvSim::PlayerType::HumanPlayer && !config.IsLocalHumanPlayer;
}
} // namespace

void PartnerSign::Inject(Container& services)
{
    _teams = &services.Get<ArenaTeamManager>();
    _battle = &services.Get<IReadOnlyArenaObservables>();
    _assets = &services.Get<ArenaAssetLibrary>();
    _network = &services.Get<NetworkManager>();
    _clock = &services.Get<Clock>();
    services.Get<NetworkManager>().OnTransportFailure.Subscribe([this] { _hasLostConnection = true; }).AddTo(*this);
    services.Get<ArenaController>()
        .UpdateAppearance()
        .Subscribe([this] {
            _lastFrame = _clock->UnscaledTime();
            Refresh();
        })
        .AddTo(*this);
}

void PartnerSign::Update()
{
    if (_partner)
        Refresh();
}

void PartnerSign::Refresh()
{
    const ArenaPlayer* partner = FindPartner();
    if (!partner)
        return;
    if (partner != _partner)
        Introduce(*partner);
    if (const State state = FindState(); state != _state)
        Tell(state);
}

// Whoever is there now, or else who was there last: another friend may have taken his place.
const ArenaPlayer* PartnerSign::FindPartner() const
{
    for (const ArenaPlayer* player : _teams->ActiveArenaPlayers())
        if (IsFriend(*_teams->GetArenaPlayerConfig(player->PlayerNumber())) && !player->Player.AI)
            return player;
    return _partner;
}

PartnerSign::State PartnerSign::FindState() const
{
    const double now = _clock->UnscaledTime();
    if (_network->IsCutOff() || (_hasLostConnection && !_network->IsListening()))
        return State::IsCutOff;
    if (_partner->Player.AI)
        return State::HasLeft;
    if (now - _lastFrame > SecondsUnnoticed && !_battle->IsGameOver().Value())
        return State::CantBeHeard; // the battle stands still until he is heard again, or has gone
    const bool isBack = _state == State::HasLeft || _state == State::IsCutOff;
    return isBack || (_state == State::IsBack && now - _cameBack < SecondsOfWelcome) ? State::IsBack : State::Fights;
}

void PartnerSign::Introduce(const ArenaPlayer& partner)
{
    if (std::exchange(_partner, &partner))
        PlaySound(Object(), "notice");
    _state = State::Fights;
    News->Set("fights with you");
    Plate->SetActive(true);
    const ArenaPlayerConfig& config = *_teams->GetArenaPlayerConfig(partner.PlayerNumber());
    const ArenaPlayerBehaviourConfig& brings = config.ArenaPlayerBehaviourConfig; // a Gorvald for sure
    Partner->Configure(
        config.Name.empty() ? "Your friend" : config.Name, brings.PlayerLevel,
        _assets->GorvaldIcons.TryGet(brings.PlayerItemLoadout.Gorvald->ResourceId, config.Colors->ColorTexture));
}

void PartnerSign::Tell(State state)
{
    const bool wasThere = std::exchange(_state, state) <= State::CantBeHeard, isThere = state <= State::CantBeHeard;
    News->Set(state == State::IsCutOff      ? "you have no connection"
              : state == State::HasLeft     ? "left: a computer plays on"
              : state == State::CantBeHeard ? "can't be reached just now"
              : state == State::IsBack      ? "is back!"
                                            : "fights with you");
    Partner->Portrait->Tint = isThere ? Colors::White : Look::Dull;
    if (state == State::IsBack)
        _cameBack = _clock->UnscaledTime();
    if (isThere != wasThere)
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
    name.Rect().Place(Anchor::UpperLeft, {78, -6}, {Size.X - 102, 32});
    Text& news = AddWords(plate, "News", "fights with you", 20, Look::Paper);
    news.Rect().Place(Anchor::UpperLeft, {78, -36}, {Size.X - 102, 26});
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
