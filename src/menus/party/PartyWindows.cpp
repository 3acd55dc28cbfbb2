#include "menus/party/PartyWindows.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"
#include "look/widgets/UICheckboxButton.h"
#include "look/windows/UIWindow.h"
#include "menus/party/LobbyController.h"
#include "menus/party/PartyPlace.h"
#include "profile/LocalProfile.h"

namespace
{
constexpr int LongestCode = 12; // with spaces, as some will type it

// Ends with the window.
Task<> CloseWhenInParty(Task<bool> search, Handle<UIWindow> window)
{
    if (co_await search && window)
        window->Dismiss();
}

Button& AddSubmitAndCancel(UIWindow& window, Label submit)
{
    AddButton(window.Object(), "Cancel", Plate::Paper, "Cancel", [&window] { window.Dismiss(); })
        .Rect()
        .Place(Anchor::LowerLeft, {32, 30}, {240, 92});
    Button& button = AddButton(window.Object(), "Submit", Plate::Green, std::move(submit));
    button.Rect().Place(Anchor::LowerRight, {-32, 30}, {384, 92});
    return button;
}

std::string CodeFrom(std::string typed)
{
    std::erase(typed, ' ');
    for (char& letter : typed)
        letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return typed;
}
} // namespace

void ShowLobbyCreationPanel(const SceneObject& near, LobbyController& lobbies)
{
    UIWindow& window = OpenWindow(near, "CreateLobby", "Host a party", {720, 372});
    SceneObject& object = window.Object();
    const std::string cavern = near.Services().Get<ILocalProfile>().CurrentCavernId().Value();
    if (const auto place = FindPartyPlace(cavern, near.Services())) {
        AddPicture(object, "Picture", place->Picture, {}).Rect().Place(Anchor::UpperLeft, {44, -66}, {120, 120});
        Text& realm = AddWords(object, "Realm", place->Name, 32);
        realm.Style.Alignment = TextAlignment::Left;
        realm.Rect().Place(Anchor::UpperLeft, {188, -62}, {480, 44});
    }
    UICheckboxButton& isPrivate = AddCheckbox(object, "Only friends with the code", false);
    isPrivate.Rect().Place(Anchor::UpperLeft, {188, -110}, {480, Look::Thumb});
    AddSubmitAndCancel(window, {"Host", "Pictures/hud/flag"}).RunOnPress([&window, &lobbies, &isPrivate, cavern] {
        return CloseWhenInParty(lobbies.CreateLobby("TestLobby", cavern, isPrivate.IsChecked()), window);
    });
}

void ShowJoinRoomPanel(const SceneObject& near, LobbyController& lobbies)
{
    UIWindow& window = OpenWindow(near, "JoinRoom", "Join a friend", {720, 360});
    TextField& code = AddTextField(window.Object(), "Code", "The code that your friend sees");
    code.GreatestLength = LongestCode;
    code.Rect().Place(Anchor::Upper, {0, -82}, {600, 88});
    Button& join = AddSubmitAndCancel(window, {"Join", "Pictures/hud/play"});
    join.SetInteractable(false);
    code.OnChanged.Subscribe([&join](const std::string& typed) { join.SetInteractable(!CodeFrom(typed).empty()); });
    join.RunOnPress(
        [&window, &lobbies, &code] { return CloseWhenInParty(lobbies.JoinRoom(CodeFrom(code.Get())), window); });
    code.OnEntered.Subscribe([&join] { join.Press(); });
    // At once, and again after it was said that the code is wrong.
    const auto& modals = near.Services().Get<ModalUI>();
    modals.ModalCountObservable()
        .Subscribe([&modals, &window, &code](int) {
            if (modals.IsTopModal(window))
                code.Focus();
        })
        .AddTo(window);
}
