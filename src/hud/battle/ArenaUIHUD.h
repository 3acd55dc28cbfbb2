#pragma once
#include "engine/scene/Component.h"

#include <functional>
#include <vector>

class ArenaPlayer;
class ArenaTeamManager;
class IReadOnlyArenaGameTimer;
class Text;
class UICombatUnitButton;
class UIGorvaldAbilityButton;
class UIMoveGorvaldHUDButton;

// What stands around the battlefield all the time: energy, time, and the buttons of slugs, abilities and Gorvald.
class ArenaUIHUD final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* TextLocalEnergy = nullptr; // set by the template, like what follows
    Text* TextTimer = nullptr;
    SceneObject* CombatUnits = nullptr; // rows of buttons
    SceneObject* GorvaldButtons = nullptr;

    void BeginBattle(); // shows what the local player has, as soon as there is one

    const std::vector<UICombatUnitButton*>& SlugCombatButtons() const { return _slugButtons; }
    const std::vector<UIGorvaldAbilityButton*>& AbilityButtons() const { return _abilityButtons; }
    UIMoveGorvaldHUDButton* MoveGorvaldButton() const { return _moveGorvaldButton; }

    void Inject(Container& services) override;

private:
    void ShowPlayer(ArenaPlayer& player);

    ArenaTeamManager* _teams = nullptr;
    IReadOnlyArenaGameTimer* _gameTimer = nullptr;
    std::vector<UICombatUnitButton*> _slugButtons;
    std::vector<UIGorvaldAbilityButton*> _abilityButtons;
    UIMoveGorvaldHUDButton* _moveGorvaldButton = nullptr;
};

ArenaUIHUD& AddArenaUIHUD(SceneObject& canvas, std::function<void()> onPause);
