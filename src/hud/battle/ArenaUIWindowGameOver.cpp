#include "hud/battle/ArenaUIWindowGameOver.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/IBattleExit.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/parts/HudParts.h"
#include "hud/windows/DismissableOverlayManager.h"
#include "hud/windows/UIDismissableFullscreenOverlay.h"
#include "hud/windows/UIWindow.h"

void ArenaUIWindowGameOver::Inject(Container& services)
{
    _services = &services;
    ButtonOk->OnPress.Subscribe([this] { PressedOK(); });
    ButtonRetry->OnPress.Subscribe([this] { PressedRetry(); });
}

void ArenaUIWindowGameOver::Show(const GameSummary& summary, const Profile::XResponseT& received)
{
    _summary = summary;
    const bool isWon = summary.Outcome.LocalPlayerVictorious();
    Window->SetTitle(isWon ? "Victory!" : "Defeat!");
    TextBody->Set(isWon ? "Well done! Let's get outta here!" : "Heroes never give up!");
    if (!isWon)
        TextOKButton->Set("Return Home");
    ButtonRetry->Object().SetActive(!isWon);

    const ArenaPlayerConfig* player = _services->Get<ArenaTeamManager>().LocalPlayerConfig();
    if (const auto gorvald = player ? player->ArenaPlayerBehaviourConfig.PlayerItemLoadout.Gorvald : nullptr)
        Portrait->Picture = FindPicture(Object(), "Icons/Gorvalds/" + gorvald->ResourceId + (isWon ? "_cast" : ""),
                                        player->Colors->ColorTexture);
    Portrait->Tint = isWon ? Colors::White : HudLook::Dull;
    if (!isWon)
        Portrait->Object().SetLocalRotation(Quaternion::Euler(0, 0, 78)); // it lies on its side
    ShowLoot(received);
    Window->Show();
}

namespace
{
template <class Record>
int Sum(const std::optional<std::vector<Record>>& received, int Record::* amount)
{
    int sum = 0;
    for (const Record& one : received.value_or(std::vector<Record>()))
        sum += one.*amount;
    return sum;
}

const char* PicturesOf(Data::ItemCategoryType category)
{
    switch (category) {
    case Data::ItemCategoryType::Gorvald:
        return "Icons/Gorvalds/";
    case Data::ItemCategoryType::GorvaldAbility:
        return "Icons/Abilities/";
    case Data::ItemCategoryType::Building:
        return "DefenseTowers/Icon/";
    default:
        return "SlugIcons/";
    }
}
} // namespace

void ArenaUIWindowGameOver::ShowLoot(const Profile::XResponseT& received)
{
    std::string line;
    const auto add = [&line](const char* picture, int amount) {
        if (amount > 0)
            line += Format("<sprite name=\"Pictures/hud/{0}\"> +{1}   ", picture, amount);
    };
    add("coin", Sum(received.CurrencyBasicReceived, &Profile::XBasicCurrencyReceivedT::Amount));
    add("gem", Sum(received.CurrencyPremiumReceived, &Profile::XPremiumCurrencyReceivedT::Amount));
    add("star", Sum(received.XpReceived, &Profile::XPlayerXPReceivedT::XpReceived));
    for (const auto& item : received.ItemsReceived.value_or(std::vector<Data::ItemInstanceDataT>()))
        line += Format("<sprite name=\"{0}{1}\"> ", PicturesOf(item.Category), item.ResId.value_or(""));
    Loot->Set(line);
    Loot->Object().SetActive(!line.empty());
}

void ArenaUIWindowGameOver::PressedOK()
{
    Window->Dismiss();
    _services->Get<ArenaController>().Finish();
    _services->Get<IBattleExit>().LeaveBattle(_summary);
}

void ArenaUIWindowGameOver::PressedRetry()
{
    Window->Dismiss();
    _services->Get<ArenaController>().Finish();
    _services->Get<IBattleExit>().RetryBattle();
}

namespace
{
void BuildWindow(SceneObject& place)
{
    place.NeedRect().Fill();
    UIWindow& window = AddUIWindow(place, "GameOver", "", {620, 480}, false);
    SceneObject& object = window.Object();
    Image& portrait = AddPicture(object, "Portrait", PicturePtr(), {});
    portrait.Rect().SetAnchor(Anchor::Upper).SetAnchoredPosition({0, -142}).SetSizeDelta({180, 180});
    Text& body = AddWords(object, "Body", "", 28);
    body.Rect().Place(Anchor::Upper, {0, -246}, {540, 40});
    Text& loot = AddWords(object, "Loot", "", 32);
    loot.Rect().Place(Anchor::Upper, {0, -290}, {540, 44});

    SceneObject& row = AddRow(object, "Buttons", 16);
    row.Rect()->Place(Anchor::Lower, {0, 36}, {100, 96});
    Button& retry = AddWordButton(row, "Retry", "button_yellow", "Again", "Pictures/hud/again", {});
    Button& ok = AddWordButton(row, "OK", "button", "Continue", "", {});
    for (Button* button : {&retry, &ok})
        button->Rect().SetSizeDelta({250, 96});

    object.AddWith<ArenaUIWindowGameOver>([&](ArenaUIWindowGameOver& made) {
        made.Window = &window;
        made.ButtonOk = &ok;
        made.ButtonRetry = &retry;
        made.TextBody = &body;
        made.TextOKButton = ok.Object().GetBelow<Text>(true);
        made.Portrait = &portrait;
        made.Loot = &loot;
    });
    object.SetActive(false);
}
} // namespace

void ShowGameOverWindow(Container& arena, const GameSummary& summary, const Profile::XResponseT& received)
{
    auto& overlays = arena.Get<DismissableOverlayManager>();
    auto* window = arena.Instantiate<ArenaUIWindowGameOver>({"End", BuildWindow}, &overlays.Object());
    overlays.RaiseOverlay(*window->Object().Parent()).Dismissable = false;
    window->Show(summary, received);
}
