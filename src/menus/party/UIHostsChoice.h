#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class Button;
class Container;
class Image;
class NavPanel;
class Text;

// What those who have joined a party see in place of the stages: the one that the host has chosen, once he is there,
// and the way after him.
class UIHostsChoice final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* MultiplayerStatusText = nullptr; // set by the template, like what follows
    Text* MultiplayerInfoText = nullptr;
    Image* NetworkPlayerArt = nullptr;
    Button* ReadyButton = nullptr;
    Button* LeaveButton = nullptr;
    SceneObject* StagePlace = nullptr;
    NavPanel* Loadout = nullptr;

    void Inject(Container& services) override;

private:
    void ShowHost(bool isReady);
    void ShowStage();
    Task<> GetReady();

    Container* _services = nullptr;
    CancelSource _way; // into the battle that the host has chosen, until he chooses anew or is gone
};

UIHostsChoice& AddHostsChoice(SceneObject& screen, NavPanel& loadout);
