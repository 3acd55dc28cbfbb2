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

void ArenaUIWindowGameOver::ShowLoot(const Profile::XResponseT& received)
{
    int coins = 0, experience = 0;
    for (const auto& currency :
         received.CurrencyBasicReceived.value_or(std::vector<Profile::XBasicCurrencyReceivedT>()))
        coins += currency.Amount;
    for (const auto& xp : received.XpReceived.value_or(std::vector<Profile::XPlayerXPReceivedT>()))
        experience += xp.XpReceived;
    std::string line;
    if (coins > 0)
        line += Format("<sprite name=\"Pictures/hud/coin\"> +{0}   ", coins);
    if (experience > 0)
        line += Format("<sprite name=\"Pictures/hud/star\"> +{0}", experience);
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
