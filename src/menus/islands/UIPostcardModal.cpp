#include "menus/islands/UIPostcardModal.h"

#include "base/Log.h"
#include "encounters/CampaignProgress.h"
#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/math/Quaternion.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/MenuAssetLibrary.h"
#include "look/motion/UIAnimators.h"
#include "look/tooltips/WhyLocked.h"
#include "menus/islands/UIIsland.h"
#include "menus/parts/IHubFocusable.h"
#include "menus/party/LobbyController.h"
#include "party/account/MultiplayerAvailabilityProvider.h"
#include "party/match/MPGameSessionManager.h"
#include "profile/LocalProfile.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"

namespace
{
constexpr Vector2 CardSize{806, 474};
constexpr float ButtonsWidth = 320;
constexpr float Tilt = 2.5f;                   // degrees
constexpr double MillisecondsToBreathe = 1000; // before a party is asked for again
} // namespace

void UIPostcardModal::Inject(Container& services)
{
    _sessions = &services.Get<MPGameSessionManager>();
    _profile = &services.Get<ILocalProfile>();
    _pictures = &services.Get<MenuAssetLibrary>();
    _library = &services.Get<Data::QvDataLibrary>();
    _frames = &services.Get<FrameWaits>();
    _analytics = &services.Get<IMenuAnalytics>();
    _modals = &services.Get<ModalUI>();
    PlaySoloButton->OnPress.Subscribe([this] { DisplayLevels("PlaySolo"); });
    LeadPartyButton->RunOnPress([this] { return CreateLobby(); });
    JoinPartyButton->RunOnPress([this] { return JoinRandomLobby(); });
    for (Button* button : {LeadPartyButton, JoinPartyButton})
        SayWhyLocked(*button, [] { return "Multiplayer is unavailable at this time :("; });
    auto& online = services.Get<MultiplayerAvailabilityProvider>();
    online.Availability()
        .Subscribe([this](const MultiplayerAvailabilityResult& now) {
            const bool isOpen = now.IsAvailable() || _sessions->HasActiveSession();
            LeadPartyButton->SetInteractable(isOpen);
            JoinPartyButton->SetInteractable(isOpen);
        })
        .AddTo(*this);
    online.RefreshAvailability().Forget();
}

void UIPostcardModal::ConfigureAndShow(const Data::IslandData& island, IHubFocusable* focusable)
{
    _island = &island;
    _focusable = focusable;
    if (_focusable)
        _focusable->Focus();
    const std::string id = Data::Text(island.IslandId());
    _isUnlocked = _profile->HasUnlockedIsland(id);
    PostcardImage->Picture = _pictures->PostcardImages.TryGet(id);
    for (Text* words : IslandName)
        words->Set(Data::Text(island.IslandName()));
    IslandState->Set(_isUnlocked ? "Owned" : "Locked");
    IslandState->Style.Color = _isUnlocked ? Look::Better : Look::Worse;
    MissingText->Set(CampaignProgress::WhatOpens(island, *_library));
    MissingText->Object().Parent()->SetActive(!_isUnlocked);
    _session.Dispose();
    _session = _sessions->ActiveSession().Subscribe([this](const MPGameSession* session) { UpdateButtons(session); });
    for (SceneObject* object : HiddenMeanwhile)
        object->SetActive(false);
    Object().SetActive(true);
    _modals->AddToModalList(*this);
}

void UIPostcardModal::OnDestroy()
{
    _session.Dispose();
    _modals->RemoveFromModalList(*this);
}

// In a party one plays in the party.
void UIPostcardModal::UpdateButtons(const MPGameSession* session)
{
    const bool isHost = session && session->IsHost(), isClient = session && !session->IsHost();
    LeadPartyText->Set(isHost ? "Select Level" : "Lead Party");
    ChangePlate(*LeadPartyButton, isHost ? Plate::Green : Plate::Blue);
    PlaySoloButton->Object().SetActive(_isUnlocked && !session);
    LeadPartyButton->Object().SetActive(_isUnlocked && !isClient);
    JoinPartyButton->Object().SetActive(!isHost);
}

void UIPostcardModal::DismissModal()
{
    if (!Object().IsSwitchedOn())
        return;
    _session.Dispose();
    Object().SetActive(false);
    _modals->RemoveFromModalList(*this);
    for (SceneObject* object : HiddenMeanwhile)
        object->SetActive(true);
    if (IHubFocusable* focusable = std::exchange(_focusable, nullptr))
        focusable->EndFocus();
}

Task<> UIPostcardModal::CreateLobby()
{
    if (_sessions->HasActiveSession()) {
        DisplayLevels("LeadParty");
        return {};
    }
    const std::string island = Data::Text(_island->IslandId());
    return EnterParty(Lobbies->CreateLobby(island + "_Lobby", island, false), "LeadParty");
}

Task<> UIPostcardModal::JoinRandomLobby()
{
    return EnterParty(Lobbies->TryJoinParty(Data::Text(_island->IslandId())),
                      _isUnlocked ? "JoinParty" : "PreviewJoinParty");
}

Task<> UIPostcardModal::EnterParty(Task<bool> search, std::string context)
{
    const CancelToken left = Token();
    if (co_await Wait(search, left)) {
        DisplayLevels(context);
        co_return;
    }
    co_await _frames->Delay(MillisecondsToBreathe, DelayClock::Unscaled, left);
}

// The focus goes over to the island's screen.
void UIPostcardModal::DisplayLevels(const std::string& context)
{
    for (const std::string& level : CampaignProgress::LevelsOf(*_island))
        Log::Detail("Level: {0}", level);
    _analytics->SetScreenChangeContext(context);
    IHubFocusable* focusable = _focusable;
    DismissModal();
    Island->Show(*_island, focusable);
}

namespace
{
// In paper with a dark edge, to be read on any picture.
std::vector<Text*> AddOutlinedWords(SceneObject& parent, float size, Vector2 place, Vector2 area)
{
    constexpr float edge = 3.5f;
    std::vector<Text*> layers;
    const auto add = [&](Vector2 offset, const Color& color) {
        Text& words = AddWords(parent, "Title", "", size, color);
        words.Style.Alignment = TextAlignment::Left;
        words.Rect().Place(Anchor::LowerLeft, place + offset, area);
        layers.push_back(&words);
    };
    for (const Vector2 side :
         {Vector2{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-0.7f, -0.7f}, {0.7f, -0.7f}, {-0.7f, 0.7f}, {0.7f, 0.7f}})
        add(side * edge, Look::Ink);
    add({}, Look::Paper);
    return layers;
}

void AddCard(SceneObject& screen, UIPostcardModal& modal)
{
    SceneObject& card = AddPanel(screen, "Card", CardSize);
    card.Rect()->SetAnchoredPosition({-(ButtonsWidth + 2 * Look::Margin) / 2, 0});
    card.SetLocalRotation(Quaternion::Euler(0, 0, Tilt));
    modal.PostcardImage = &AddPicture(card, "Picture", PicturePtr(), {});
    modal.PostcardImage->KeepsAspect = false;
    modal.PostcardImage->Rect().Fill(20, 20, 24, 20);
    // Pictures that are turned have rough edges.
    AddSheet(modal.PostcardImage->Object(), "Rim", "Pictures/panels/rim").Rect().Fill(-6);
    modal.IslandName = AddOutlinedWords(card, 52, {46, 40}, {600, 70});

    SceneObject& stamp = AddPanel(card, "Stamp", {166, 76});
    stamp.Rect()->Place(Anchor::UpperRight, {-32, -32}, {166, 72});
    stamp.SetLocalRotation(Quaternion::Euler(0, 0, -3 * Tilt));
    modal.IslandState = &AddWords(stamp, "State", "", 30);
    modal.IslandState->Rect().Fill(12, 12, 8, 4);
}

// Upwards from the corner, without a gap for those that are not shown.
void AddButtons(SceneObject& screen, UIPostcardModal& modal)
{
    SceneObject& buttons = AddColumn(screen, "Buttons");
    buttons.Rect()->Place(Anchor::LowerRight, {-Look::Margin, Look::Margin}, {ButtonsWidth, 0});
    const auto add = [&buttons](const char* name, Plate plate, Label label, float height) {
        Button& button = AddButton(buttons, name, plate, std::move(label));
        FixSize(button, ButtonsWidth, height);
        return &button;
    };
    modal.JoinPartyButton = add("Join Party", Plate::Blue, "Join Party", Look::Thumb);
    modal.LeadPartyButton = add("Lead Party", Plate::Blue, {"Lead Party", "Pictures/hud/crown"}, Look::Thumb);
    modal.LeadPartyText = modal.LeadPartyButton->Content->GetBelow<Text>(true);
    modal.PlaySoloButton = add("Play Solo", Plate::Green, {"Play Solo", "Pictures/hud/play"}, 116);

    SceneObject& missing = AddPanel(buttons, "Missing", {}, Sheet::Dark);
    FixSize(*missing.Get<Image>(), ButtonsWidth, 104);
    AddPicture(missing, "Lock", "Pictures/hud/lock", {}).Rect().Place(Anchor::Left, {20, 2}, {48, 48});
    modal.MissingText = &AddWords(missing, "Words", "", Look::TextSize, Look::Paper);
    modal.MissingText->Shrinks = false;
    modal.MissingText->Rect().Fill(76, 16, 10, 8);
}
} // namespace

UIPostcardModal& AddPostcardModal(SceneObject& canvas, UIIsland& island)
{
    SceneObject& made = canvas.AddChild("Postcard", [&](SceneObject& object) {
        object.Rect()->Fill();
        auto& modal = object.Add<UIPostcardModal>();
        modal.Island = &island;
        modal.Lobbies = &canvas.Services().Get<LobbyController>();
        AddVeil(object).Object().Add<Button>().OnPress.Subscribe([&modal] {
            PlaySound(modal.Object(), "back");
            modal.DismissModal();
        });
        SceneObject& screen = AddSafeArea(object);
        screen.Add<Entrance>();
        AddBackButton(screen, [&modal] { modal.DismissModal(); });
        AddCard(screen, modal);
        AddButtons(screen, modal);
        object.SetActive(false);
    });
    return *made.Get<UIPostcardModal>();
}
