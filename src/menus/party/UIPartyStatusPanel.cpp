/*
 * Shows each member where the party stands and offers the next step. One component serves two
 * layouts: the full party screen and a narrow sign, which leaves the player figures and buttons
 * null, so the code checks for those before it uses them. Inject subscribes to the players, their
 * details and the host's choice, and these all end in UpdateUI, which reads the present state from
 * the services anew instead of relying on what an event carried. The builders at the end must set
 * the fields before Inject runs.
 */
#include "menus/party/UIPartyStatusPanel.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "encounters/CampaignProgress.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "menus/islands/UIIsland.h"
#include "menus/parts/PlaceInTheMiddle.h"
#include "menus/party/HostsWay.h"
#include "menus/party/LobbyController.h"
#include "menus/party/PlayerFigure.h"
#include "online/session/NetworkManager.h"
#include "party/MPPartyService.h"
#include "schema/design_generated.h"

void UIPartyStatusPanel::Inject(Container& services)
{
    _lobbies = &services.Get<MPLobbyService>();
    _lobbyController = &services.Get<LobbyController>();
    _profile = &services.Get<ILocalProfile>();
    _library = &services.Get<Data::QvDataLibrary>();
    _party = &services.Get<MPPartyService>();
    _players = &services.Get<PlayerCommunicatorDirectory>();
    _network = &services.Get<NetworkManager>();
    // Players who are already here are watched by this loop, later ones through Added below;
    // without the loop, a name or loadout that changes for an early player would not refresh the
    // panel.
    for (MPCommunicator* player : _players->ObservableMpCommunicators)
        Watch(*player);
    _players->ObservableMpCommunicators.Added()
        .Subscribe([this](const ListChange<MPCommunicator*>& added) { Watch(*added.Item); })
        .AddTo(*this);
    _players->ObservableMpCommunicators.CountChanges().Subscribe([this] { UpdateUI(); }).AddTo(*this);
    _players->OwnPlayerCommunicator.Subscribe([this] { UpdateUI(); }).AddTo(*this);
    if (LeaveButton)
        LeaveButton->RunOnPress([this] { return _party->LeaveParty(); });
    // The stages are fetched only for a layout with this button, and GoOn, which needs them, can
    // only be reached through it.
    if (GoOnButton) {
        _stages = &services.Get<UIIsland>();
        GoOnButton->RunOnPress([this] { return GoOn(); });
    }
    FollowHost(services)
        .Subscribe([this](HostsWay way) {
            // Just one bit of the host's way is kept: anything but Choosing counts as chosen.
            // Until the first value comes, the field stays false and the panel speaks of waiting.
            _hasHostChosen = way != HostsWay::Choosing;
            UpdateUI();
        })
        .AddTo(*this);
}

void UIPartyStatusPanel::Update()
{
    if (std::exchange(_isCutOff, _network->IsCutOff()) != _isCutOff)
        UpdateUI();
}

// A name decides whether FindOther counts the player at all, the loadout gives his level and
// figure, and the host's readiness changes the status line, so each of the three has to trigger a
// refresh.
void UIPartyStatusPanel::Watch(MPCommunicator& player)
{
    const auto refresh = [this] { UpdateUI(); };
    player.PlayerInformation().PlayerDisplayName.OnValueChanged.Subscribe(refresh).AddTo(*this);
    player.PlayerInformation().Loadout.OnValueChanged.Subscribe(refresh).AddTo(*this);
    player.IsReadyObservable().Subscribe(refresh).AddTo(*this);
}

void UIPartyStatusPanel::UpdateUI()
{
    const MPCommunicator* own = _players->OwnPlayerCommunicator.Value();
    const bool isHost = _party->IsHost();
    // Without an own communicator the panel is hidden. A guest sees the full screen but not the
    // sign: there ForHostsAlone is true and isHost false.
    Object().SetActive(own && (isHost || !ForHostsAlone));
    if (!own) {
        if (_party->ObservableStatus.Value() == MPPartyService::SearchPartyStatus::Disconnected)
            Log::Detail("Disconnected from party");
        // The old texts stay as they are while hidden; a new own communicator calls this method
        // again and replaces them.
        return;
    }
    const bool isAlone = !FindOther(*own); // who says nothing hides the code from nobody
    const MPCommunicator* host = _players->HostCommunicator();
    const bool isHostReady = host && host->IsReady(), waitsForMe = _hasHostChosen && !_lobbyController->IsOnHisWay();
    // The exact opposite of the condition for the room code below, so one of the two shows at a
    // time: a host alone sees the code, a host with a friend and any guest see the status.
    StatusContainer->SetActive(!isHost || !isAlone);
    // The order ranks the messages. A broken connection hides all others, and a guest whose host
    // is ready and has also chosen a stage reads "Host is ready!", not the name of the stage.
    StatusText->Set(_isCutOff     ? "Connecting..."
                    : isHost      ? "Friend connected"
                    : isHostReady ? "Host is ready!"
                    : waitsForMe  ? NameHostsStage(Object().Services())
                                  : "Waiting for host...");
    UpdateRoomCode(isHost && isAlone);
    ShowPlayers(*own);
    // The sign ends here, since it has no button to label.
    if (!GoOnButton)
        return;
    const bool isReady = _lobbyController->IsComingAlong();
    GoOnButton->SetInteractable(!isReady);
    // The host's choice comes before the guest's own readiness, so "You are ready" appears only
    // while the host is still choosing.
    GoOnButton->Content->GetBelow<Text>(true)->Set(isHost           ? "Select Level"
                                                   : _hasHostChosen ? "To the Stage"
                                                   : isReady        ? "You are ready"
                                                                    : "Ready");
}

// With room between the letters, since it is read out aloud.
void UIPartyStatusPanel::UpdateRoomCode(bool isShown)
{
    RoomCodeContainer->SetActive(isShown);
    const auto& lobby = _lobbies->ConnectedLobby();
    std::string code;
    // A code "AB12" becomes "A B 1 2": the space goes before each letter except the first. Without
    // a lobby the text is empty.
    for (const char letter : lobby ? lobby->LobbyCode : "")
        code += (code.empty() ? "" : " ") + std::string(1, letter);
    RoomCodeText->Set(code);
}

// He says who he is a moment after he has come.
const MPCommunicator* UIPartyStatusPanel::FindOther(const MPCommunicator& own) const
{
    // Compares addresses, so own must be the very object from the list. The first named player
    // wins, and since UpdateUI and ShowPlayers both ask here, the status line and the figures
    // agree on whether somebody has come.
    for (const MPCommunicator* player : _players->ObservableMpCommunicators)
        if (player != &own && !player->PlayerInformation().PlayerDisplayName.Value().IsEmpty())
            return player;
    return nullptr;
}

void UIPartyStatusPanel::ShowPlayers(const MPCommunicator& own)
{
    const auto show = [this](UIOpponentInfoPanel* panel, const MPCommunicator& player) {
        const MsgData_PlayerLoadout& loadout = player.PlayerInformation().Loadout.Value().Value;
        panel->Configure(player.PlayerInformation().PlayerDisplayName.Value().Text(), loadout.PlayerLevel,
                         FindPlayerFigure(Object(), loadout.Gorvald.ResId, player.PlayerNumber()));
        // A figure may have no picture; the image is then switched off instead of being drawn
        // empty.
        panel->Portrait->SetEnabled(panel->Portrait->Picture != nullptr);
    };
    if (Own)
        show(Own, own);
    if (!Other)
        return;
    const MPCommunicator* other = FindOther(own);
    // Other and Missing take turns in the same spot. A layout that sets Other must therefore set
    // Missing too, as it isn't checked.
    Other->Object().SetActive(other != nullptr);
    Missing->SetActive(!other);
    if (other)
        show(Other, *other);
}

// A guest either follows a host who has chosen, and the button gets that task to run, or merely
// says that he comes along, which leaves the task empty. The host opens the stage of the party.
Task<> UIPartyStatusPanel::GoOn()
{
    if (!_party->IsHost()) {
        Task<> way;
        if (_hasHostChosen)
            way = _lobbyController->GoAfterHost();
        else
            _lobbyController->ComeAlong();
        // Redraws at once, because the button's lock and the status line depend on what the lobby
        // controller has just been told.
        UpdateUI();
        return way;
    }
    // Dereferenced without a check, which relies on FindPartyIsland ending in a fallback.
    _stages->Show(*FindPartyIsland(*_lobbies, *_profile, *_library));
    return {};
}

Data::Record<Data::IslandData> FindPartyIsland(const MPLobbyService& lobbies, const LocalProfile& profile,
                                               const Data::QvDataLibrary& library)
{
    const auto& lobby = lobbies.ConnectedLobby();
    const LobbyEntry* place = lobby ? lobby->Find(MPLobbyService::kIslandData) : nullptr;
    // An entry that names no known island is treated like a missing one and falls through to the
    // player's next island.
    if (auto island = place ? library.Islands.TryGet(place->Value) : nullptr)
        return island;
    const auto next = CampaignProgress::FindNextIsland(profile, library);
    // With no next island left, the last one in the library is taken, so the library must hold at
    // least one.
    return next ? next : library.Islands.AllPairs().back().second;
}

// ---------------------------------------------------------------- how it looks

namespace
{
constexpr float PartyRoomHeight = 586; // on a phone: higher screens leave the rest free
constexpr float FigureSize = 236;
constexpr float FigureHeight = -176; // of their middles, from the upper edge
// The middles stand at -146 and 146; with figures 236 wide, that leaves a gap of 56.
constexpr float BetweenFigures = 292;

void AddGround(SceneObject& parent)
{
    AddPicture(parent, "Ground", "Pictures/places/standing", {224, 66})
        .Rect()
        .SetAnchoredPosition({0, -FigureSize * 0.35f});
}

UIOpponentInfoPanel& AddPlayer(SceneObject& parent, const char* name, float x)
{
    SceneObject& object = parent.AddChild(name);
    object.Rect()
        ->SetAnchor(Anchor::Upper)
        .SetAnchoredPosition({x, FigureHeight})
        .SetSizeDelta({FigureSize, FigureSize});
    AddGround(object);
    auto& player = object.Add<UIOpponentInfoPanel>();
    player.Portrait = &AddPicture(object, "Portrait", PicturePtr(), {FigureSize, FigureSize});
    return player;
}

void AddNameAndLevel(UIOpponentInfoPanel& player)
{
    // The figure's lower edge, -118 from its middle; the name sits at -130, the star and level in
    // a row about 40 further down.
    constexpr float below = -FigureSize / 2;
    player.UsernameText = &AddWords(player.Object(), "Name", "", 28);
    player.UsernameText->Rect().SetAnchoredPosition({0, below - 12}).SetSizeDelta({280, 40});
    AddPicture(player.Object(), "Star", "Pictures/hud/star", {36, 36}).Rect().SetAnchoredPosition({-20, below - 50});
    player.PlayerLevelText = &AddWords(player.Object(), "Level", "");
    player.PlayerLevelText->Rect().SetAnchoredPosition({20, below - 52}).SetSizeDelta({40, 34});
}

void AddMissing(SceneObject& screen, UIPartyStatusPanel& panel)
{
    SceneObject& missing = screen.AddChild("Missing");
    missing.Rect()
        ->SetAnchor(Anchor::Upper)
        .SetAnchoredPosition({BetweenFigures / 2, FigureHeight})
        .SetSizeDelta({FigureSize, FigureSize});
    AddGround(missing);
    AddPicture(missing, "Shape", "Pictures/places/somebody", {FigureSize, FigureSize});
    AddWords(missing, "Mark", "?", 96, Look::QuietInk).Rect().SetAnchoredPosition({0, 8}).SetSizeDelta({100, 130});
    panel.Missing = &missing;
}

void AddRoomCode(SceneObject& screen, UIPartyStatusPanel& panel)
{
    SceneObject& code = screen.AddChild("RoomCode");
    code.Rect()->Place(Anchor::Upper, {0, -322}, {620, 150});
    AddWords(code, "Words", "Waiting for player...", 34).Rect().Place(Anchor::Upper, {}, {620, 48});
    SceneObject& plate = AddPanel(code, "Plate", {}, Sheet::Inset);
    plate.Rect()->Place(Anchor::Lower, {}, {412, 98});
    panel.RoomCodeText = &AddWords(plate, "Code", "", 58);
    panel.RoomCodeText->Rect().Fill(16, 16, 8, 4);
    panel.RoomCodeContainer = &code;
}
} // namespace

UIPartyStatusPanel& AddPartyStatusPanel(SceneObject& parent)
{
    // The sheet belongs to the parent, not to the panel's object, so it stays when UpdateUI
    // switches that object off. The sign below keeps its sheet inside and vanishes whole.
    AddSheet(parent, "Sheet", "Pictures/panels/panel");
    SceneObject& made = parent.AddChild("PartyStatus", [](SceneObject& screen) {
        PlaceInTheMiddle(*screen.Rect(), PartyRoomHeight);
        auto& panel = screen.Add<UIPartyStatusPanel>();
        panel.Own = &AddPlayer(screen, "Own", -BetweenFigures / 2);
        panel.Other = &AddPlayer(screen, "Other", BetweenFigures / 2);
        AddNameAndLevel(*panel.Other);
        AddMissing(screen, panel);
        AddRoomCode(screen, panel);
        panel.StatusText = &AddWords(screen, "Status", "", 40);
        // Overlaps the area of the room code, which works because the two are not shown together.
        panel.StatusText->Rect().Place(Anchor::Upper, {0, -388}, {620, 60});
        panel.StatusContainer = &panel.StatusText->Object();

        SceneObject& buttons = AddRow(screen, "Buttons", 24);
        buttons.Rect()->SetAnchor(Anchor::Lower).SetPivot(Anchor::Lower).SetAnchoredPosition({0, 22});
        panel.LeaveButton = &AddButton(buttons, "Leave", Plate::Paper, "Leave");
        panel.GoOnButton = &AddButton(buttons, "Select Level", Plate::Green, {"Select Level", "Pictures/hud/flag"});
        // Fixed widths keep the row steady while UpdateUI changes the label: 216 + 24 + 296 makes
        // 536.
        FixSize(*panel.LeaveButton, 216, Look::Thumb);
        FixSize(*panel.GoOnButton, 296, Look::Thumb);
    });
    return *made.Get<UIPartyStatusPanel>();
}

UIPartyStatusPanel& AddPartySign(SceneObject& screen)
{
    SceneObject& made = screen.AddChild("PartySign", [](SceneObject& sign) {
        sign.Rect()->Place(Anchor::UpperRight, {-368, -Look::Margin}, {330, Look::TopRow});
        AddSheet(sign, "Sheet", "Pictures/panels/panel_dark");
        auto& panel = sign.Add<UIPartyStatusPanel>();
        panel.ForHostsAlone = true;
        AddPicture(sign, "Crown", "Pictures/hud/crown", {}).Rect().Place(Anchor::Left, {18, 2}, {48, 48});
        panel.StatusText = &AddWords(sign, "Status", "", Look::TextSize, Look::Paper);
        panel.StatusText->Rect().Fill(72, 24, 0, 0);
        panel.StatusContainer = &panel.StatusText->Object();
        SceneObject& code = sign.AddChild("RoomCode");
        code.Rect()->Fill(76, 16, 8, 6);
        AddWords(code, "Words", "Waiting for player...", Look::SmallSize, Look::QuietPaper)
            .Rect()
            .Place(Anchor::Upper, {0, -4}, {238, 28});
        panel.RoomCodeText = &AddWords(code, "Code", "", 32, Look::Paper);
        panel.RoomCodeText->Rect().Place(Anchor::Lower, {0, 4}, {238, 42});
        panel.RoomCodeContainer = &code;
    });
    return *made.Get<UIPartyStatusPanel>();
}
