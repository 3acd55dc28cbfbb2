#include "hud/match/PartnerSign.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/motion/UIAnimators.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "online/session/NetworkManager.h"
#include "party/match/MPArenaConfig.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/world/SimWorld.h"

namespace
{
constexpr Vector2 Size{348, 72};
constexpr Vector2 BesideEnergy{196, 0};
constexpr double SecondsOfWelcome = 5;
constexpr double SecondsUnnoticed = 1.5;
constexpr double SecondsUntilReplaced = 15; // the host notices after five, and waits for ten

bool IsFriend(const ArenaPlayerConfig& config)
{
    return config.PlayerType == QvSim::PlayerType::HumanPlayer && !config.IsLocalHumanPlayer;
}
} // namespace

void PartnerSign::Inject(Container& services)
{
    _services = &services;
    _teams = &services.Get<ArenaTeamManager>();
    _battle = &services.Get<IReadOnlyArenaObservables>();
    _assets = &services.Get<ArenaAssetLibrary>();
    _network = &services.Get<NetworkManager>();
    _party = &services.Get<PlayerCommunicatorDirectory>();
    _clock = &services.Get<Clock>();
    _world = &services.Get<QvSim::SimWorld>();
    _hints = &services.Get<ArenaUIReminder>();
    services.Get<NetworkManager>().OnTransportFailure.Subscribe([this] { _hasLostConnection = true; }).AddTo(*this);
    // The services may end the party before its connection is given up.
    _party->OwnPlayerCommunicator
        .Subscribe(
            [this](const MPCommunicator* own) { _hasLostConnection |= !own && _state == State::HasNoConnection; })
        .AddTo(*this);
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
    if (!_partner)
        return;
    Refresh();
    const bool standsStill = StandsStill();
    const bool isReplaced = !_network->IsHost() && _clock->UnscaledTime() - _lastFrame > SecondsUntilReplaced;
    if (standsStill)
        Awaited->Set(_state != State::HasNoConnection ? "Waiting for " + Partner->UsernameText->Get() + "..."
                     : isReplaced                     ? "Connecting...\nA computer plays on"
                                                      : "Connecting...");
    if (standsStill && !Standstill->IsActive())
        _hints->Hide(); // until the battle goes on, nothing can be done
    Standstill->SetActive(standsStill);
}

void PartnerSign::Refresh()
{
    const ArenaPlayer* partner = FindPartner();
    if (!partner)
        return ExpectFriend();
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

PartnerSign::State PartnerSign::FindState()
{
    if (_network->IsCutOff())
        return State::HasNoConnection;
    const bool isAway = _partnersId && _network->IsAway(*_partnersId), isComputer = _partner->Player.AI != nullptr;
    _wasAway |= isAway || isComputer;
    if (!isComputer)
        _whyGone.reset();
    else if (!_whyGone) // it stays, whatever happens to his connection since
        _whyGone = isAway || _hasLostConnection ? State::WasCutOff : State::HasLeft;
    if (_whyGone)
        return *_whyGone;
    if (isAway || StandsStill())
        return State::CantBeHeard;
    const double now = _clock->UnscaledTime();
    if (std::exchange(_wasAway, false))
        _welcomeUntil = now + SecondsOfWelcome;
    return now < _welcomeUntil ? State::IsBack : State::Fights;
}

// Until the other one is heard again, or has gone.
bool PartnerSign::StandsStill() const
{
    return _clock->UnscaledTime() - _lastFrame > SecondsUnnoticed && !_battle->IsGameOver().Value();
}

void PartnerSign::ExpectFriend()
{
    const MPCommunicator* expected = nullptr;
    for (const MPCommunicator* player : _party->ObservableMpCommunicators)
        if (player != _party->OwnPlayerCommunicator.Value() && player->PlayerInformation().IsLoadOutSet())
            expected = player;
    if (std::exchange(_expected, expected) == expected)
        return;
    Plate->SetActive(expected);
    if (!expected)
        return;
    const MsgData_PlayerLoadout& brings = expected->PlayerInformation().Loadout.Value().Value;
    const TeamColor& colors = ColorsInParty(expected->PlayerNumber(), *_services);
    Partner->Configure(expected->PlayerInformation().PlayerDisplayName.Value().Text(), brings.PlayerLevel,
                       _assets->GorvaldIcons.TryGet(brings.Gorvald.ResId, colors.ColorTexture));
    Partner->Portrait->Tint = Look::Dull;
    News->Set("is not here yet");
}

void PartnerSign::Introduce(const ArenaPlayer& partner)
{
    if (std::exchange(_partner, &partner))
        PlaySound(Object(), "notice");
    _state = State::Fights;
    _wasAway = false;
    _welcomeUntil = 0;
    _partnersId.reset();
    _whyGone.reset();
    const auto& numbers = _world->NetworkPlayers; // none but in a match
    for (const MPCommunicator* player : _party->ObservableMpCommunicators)
        if (numbers && numbers->NumberInBattle(player->PlayerNumber()) == partner.PlayerNumber())
            _partnersId = player->NetworkOwnerClientId();
    News->Set(NewsOf(_state));
    Partner->Portrait->Tint = Colors::White;
    Plate->SetActive(true);
    const ArenaPlayerConfig& config = *_teams->GetArenaPlayerConfig(partner.PlayerNumber());
    const ArenaPlayerBehaviourConfig& brings = config.ArenaPlayerBehaviourConfig; // a Gorvald for sure
    Partner->Configure(
        config.Name.empty() ? "Your friend" : config.Name, brings.PlayerLevel,
        _assets->GorvaldIcons.TryGet(brings.PlayerItemLoadout.Gorvald->ResourceId, config.Colors->ColorTexture));
}

const char* PartnerSign::NewsOf(State state)
{
    switch (state) {
    case State::Fights:
        return "fights with you";
    case State::IsBack:
        return "is back!";
    case State::CantBeHeard:
        return "can't be reached just now";
    case State::WasCutOff:
        return "is cut off: a computer plays on";
    case State::HasLeft:
        return "left: a computer plays on";
    case State::HasNoConnection:
        return "you have no connection";
    }
    return "";
}

void PartnerSign::Tell(State state)
{
    const bool wasThere = std::exchange(_state, state) <= State::CantBeHeard, isThere = state <= State::CantBeHeard;
    News->Set(NewsOf(state));
    Partner->Portrait->Tint = isThere ? Colors::White : Look::Dull;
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
    SceneObject& standstill = AddPanel(hud, "Standstill", {560, 132}, Sheet::Dusk);
    SceneObject& spinner = AddPicture(standstill, "Spinner", "Pictures/spinner", {}).Object();
    spinner.Rect()->SetAnchor(Anchor::Left).SetAnchoredPosition({68, 0}).SetSizeDelta({84, 84});
    spinner.Add<SimpleUITransformRotator>().Speed = 30;
    Text& awaited = AddWords(standstill, "Words", "", 32);
    awaited.Rect().Fill(124, 28, 16, 16);
    awaited.Style.HasTags = false; // it names another player
    standstill.SetActive(false);
    return object.AddWith<PartnerSign>([&](PartnerSign& made) {
        made.Plate = &plate;
        made.Partner = &plate.AddWith<UIOpponentInfoPanel>([&](UIOpponentInfoPanel& panel) {
            panel.UsernameText = &name;
            panel.Portrait = &portrait;
        });
        made.News = &news;
        made.Standstill = &standstill;
        made.Awaited = &awaited;
    });
}
