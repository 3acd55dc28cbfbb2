#include "menus/islands/UIPostcardModal.h"

#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/math/Quaternion.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/MenuAssetLibrary.h"
#include "look/motion/UIAnimators.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "menus/home/IHubFocusable.h"
#include "menus/islands/UIIsland.h"
#include "profile/LocalProfile.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"

namespace
{
constexpr Vector2 CardSize{806, 474};
constexpr Vector2 ButtonSize{298, 88};
constexpr float Tilt = 2.5f;                   // degrees
constexpr double MillisecondsToBreathe = 1000; // before a party is asked for again
} // namespace

void UIPostcardModal::Inject(Container& services)
{
    _services = &services;
    _modals = &services.Get<ModalUI>();
    PlaySoloButton->OnPress.Subscribe([this] { DisplayLevels("PlaySolo"); });
    LeadPartyButton->RunOnPress([this] { return OpenParty(CreateLobby, "LeadParty"); });
    JoinPartyButton->RunOnPress([this] {
        const bool isOpen = PlaySoloButton->Object().IsSwitchedOn();
        return OpenParty(JoinRandomLobby, isOpen ? "JoinParty" : "PreviewJoinParty");
    });
}

void UIPostcardModal::ConfigureAndShow(const Data::IslandData& island, IHubFocusable* focusable)
{
    _island = &island;
    _focusable = focusable;
    if (_focusable)
        _focusable->Focus();
    const std::string id = Data::Text(island.IslandId());
    const bool isUnlocked = _services->Get<ILocalProfile>().HasUnlockedIsland(id);
    PostcardImage->Picture = _services->Get<MenuAssetLibrary>().PostcardImages.TryGet(id);
    for (Text* words : IslandName)
        words->Set(Data::Text(island.IslandName()));
    IslandState->Set(isUnlocked ? "Owned" : "Locked");
    IslandState->Style.Color = isUnlocked ? Look::Better : Look::Worse;
    PlaySoloButton->Object().SetActive(isUnlocked);
    LeadPartyButton->Object().SetActive(isUnlocked);
    for (SceneObject* object : HiddenMeanwhile)
        object->SetActive(false);
    Object().SetActive(true);
    _modals->AddToModalList(*this);
}

void UIPostcardModal::DismissModal()
{
    if (!Object().IsSwitchedOn())
        return;
    Object().SetActive(false);
    _modals->RemoveFromModalList(*this);
    for (SceneObject* object : HiddenMeanwhile)
        object->SetActive(true);
    if (IHubFocusable* focusable = std::exchange(_focusable, nullptr))
        focusable->EndFocus();
}

Task<> UIPostcardModal::OpenParty(const std::function<Task<bool>(std::string islandId)>& open, std::string context)
{
    if (!open) {
        Message->Show("Not yet!", "Parties can't be formed yet. Until then the island is all yours.");
        co_return;
    }
    const CancelToken left = Token();
    if (co_await Wait(open(Data::Text(_island->IslandId())), left)) {
        DisplayLevels(context);
        co_return;
    }
    co_await _services->Get<FrameWaits>().Delay(MillisecondsToBreathe, DelayClock::Unscaled, left);
}

// The focus goes over to the island's screen.
void UIPostcardModal::DisplayLevels(const std::string& context)
{
    _services->Get<IMenuAnalytics>().SetScreenChangeContext(context);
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
    card.Rect()->SetAnchoredPosition({-166, -8});
    card.SetLocalRotation(Quaternion::Euler(0, 0, Tilt));
    modal.PostcardImage = &AddPicture(card, "Picture", PicturePtr(), {});
    modal.PostcardImage->KeepsAspect = false;
    modal.PostcardImage->Rect().Fill(20, 20, 24, 20);
    modal.IslandName = AddOutlinedWords(card, 52, {46, 40}, {600, 70});

    SceneObject& stamp = AddPanel(card, "Stamp", {166, 76});
    stamp.Rect()->Place(Anchor::UpperRight, {-32, -32}, {166, 72});
    stamp.SetLocalRotation(Quaternion::Euler(0, 0, -3 * Tilt));
    modal.IslandState = &AddWords(stamp, "State", "", 30);
    modal.IslandState->Rect().Fill(12, 12, 8, 4);
}
} // namespace

UIPostcardModal& AddPostcardModal(SceneObject& canvas, UIIsland& island)
{
    SimpleUIErrorModal& message = AddSimpleUIErrorModal(canvas);
    SceneObject& made = canvas.AddChild("Postcard", [&](SceneObject& object) {
        object.Rect()->Fill();
        auto& modal = object.Add<UIPostcardModal>();
        modal.Island = &island;
        modal.Message = &message;
        AddVeil(object).Object().Add<Button>().OnPress.Subscribe([&modal] { modal.DismissModal(); });
        SceneObject& screen = AddSafeArea(object);
        screen.Add<Entrance>();
        AddBackButton(screen, [&modal] { modal.DismissModal(); });
        AddCard(screen, modal);
        const auto addButton = [&screen](const char* name, Plate plate, Label label, float y, float height) {
            Button& button = AddButton(screen, name, plate, std::move(label));
            button.Rect().SetAnchoredPosition({426, y}).SetSizeDelta({ButtonSize.X, height});
            return &button;
        };
        modal.JoinPartyButton = addButton("Join Party", Plate::Blue, "Join Party", 10, ButtonSize.Y);
        modal.LeadPartyButton =
            addButton("Lead Party", Plate::Blue, {"Lead Party", "Pictures/hud/crown"}, -92, ButtonSize.Y);
        modal.PlaySoloButton = addButton("Play Solo", Plate::Green, {"Play Solo", "Pictures/hud/play"}, -208, 116);
        modal.PlaySoloButton->Object().Add<Breathing>();
        object.SetActive(false);
    });
    return *made.Get<UIPostcardModal>();
}
