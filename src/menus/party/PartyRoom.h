#pragma once
#include "engine/scene/Component.h"

class LobbyController;

// The room for playing with others. While there is a party it is about that, and the crown chest waits beside it; else
// it has the ways into one.
class UIMultiplayerPanelController final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* PartyStatusPanel = nullptr; // set by the template, like the next one
    SceneObject* LobbyPanel = nullptr;

    void Inject(Container& services) override;
};

void AddPartyRoom(SceneObject& room, LobbyController& lobbies);
