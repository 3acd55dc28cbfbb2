#pragma once
#include "data/forms/ProfileModResponseT.h"
#include "engine/scene/Component.h"
#include "items/rewards/GameSummary.h"

class Button;
class Image;
class Text;
class UIWindow;

// Tells how the battle ended and what it brought, and leads out of it.
class ArenaUIWindowGameOver final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIWindow* Window = nullptr; // set by the template, like what follows
    Button* ButtonOk = nullptr;
    Button* ButtonRetry = nullptr; // after a defeat
    Text* TextBody = nullptr;
    Text* TextOKButton = nullptr;
    Image* Portrait = nullptr; // the player's Gorvald, as it feels
    Text* Loot = nullptr;

    void Show(const GameSummary& summary, const Profile::XResponseT& received);

    void Inject(Container& services) override;

private:
    void ShowLoot(const Profile::XResponseT& received);
    void PressedOK();
    void PressedRetry();

    Container* _services = nullptr;
    GameSummary _summary;
};

// Makes one above everything else of the battle.
void ShowGameOverWindow(Container& arena, const GameSummary& summary, const Profile::XResponseT& received);
