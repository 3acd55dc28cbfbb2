#pragma once
#include "base/Fixed.h"
#include "engine/ui/PointerHandlers.h"

class ArenaTeamManager;
class HudHint;
class Text;

bool HasEnergy(const ArenaTeamManager& teams, int amount); // whether the local player does
int MissingEnergy(const ArenaTeamManager& teams, int amount);

// What an order costs. Locks the button of its object, and shows the price in red, while the local player has less.
// Who presses it then hears why nothing happens.
class EnergyPrice final : public Component, public IPressHandler
{
public:
    int Amount = 0; // set by the template, like the next one
    Text* Shown = nullptr;

    void SetOffered(bool isOffered); // what can't be had now is locked at any price

    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;
    bool TakesQuickPresses() const override { return true; } // of a button that does, too

private:
    void Refresh();

    ArenaTeamManager* _teams = nullptr;
    HudHint* _hint = nullptr;
    bool _isOffered = true;
};
