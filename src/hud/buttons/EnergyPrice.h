#pragma once
#include "base/Fixed.h"
#include "engine/ui/PointerHandlers.h"

class ArenaTeamManager;
class Button;
class Text;

// What an order costs. Locks the button of its object, and shows the price in red, while the local player has less.
// Who presses it then hears why nothing happens.
class EnergyPrice final : public Component, public IPressHandler
{
public:
    int Amount = 0; // set by the template, like the next one
    Text* Shown = nullptr;

    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;

private:
    void Show(Fixed energy);

    bool _isEnough = true;
    ArenaTeamManager* _teams = nullptr;
};
