#include "menus/party/PartyRoom.h"

#include "engine/container/Container.h"
#include "look/Build.h"
#include "menus/crafting/CrownChest.h"
#include "menus/party/ObservableMultiplayerStatus.h"
#include "menus/party/UILobbyController.h"
#include "menus/party/UIPartyStatusPanel.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"

namespace
{
constexpr float ChestWidth = 364;
}

void UIMultiplayerPanelController::Inject(Container& services)
{
    services.Get<PlayerCommunicatorDirectory>()
        .OwnPlayerCommunicator
        .Subscribe([this](const MPCommunicator* own) {
            PartyStatusPanel->SetActive(own != nullptr);
            LobbyPanel->SetActive(own == nullptr);
        })
        .AddTo(*this);
}

void AddPartyRoom(SceneObject& room, LobbyController& lobbies)
{
    auto& status = room.Add<ObservableMultiplayerStatus>();
    room.Services().Bind<ObservableMultiplayerStatus>().Instance(status);
    SceneObject& party = room.AddChild("InParty");
    party.Rect()->Fill();
    SceneObject& panel = party.AddChild("Status");
    panel.Rect()->Fill(0, ChestWidth + Look::Gap, 0, 0);
    AddPartyStatusPanel(panel);
    SceneObject& chest = party.AddChild("Chest");
    chest.Rect()->SetAnchors(Anchor::LowerRight, Anchor::UpperRight).SetPivot(Anchor::Right);
    chest.Rect()->SetSizeDelta({ChestWidth, 0});
    AddCrownChest(chest);

    SceneObject& alone = room.AddChild("Alone");
    alone.Rect()->Fill();
    AddLobbyScreen(alone, lobbies, status);
    room.AddWith<UIMultiplayerPanelController>([&](UIMultiplayerPanelController& made) {
        made.PartyStatusPanel = &party;
        made.LobbyPanel = &alone;
    });
}
