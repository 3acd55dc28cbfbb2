#pragma once
#include "base/Fixed.h"
#include "engine/scene/Component.h"

class ArenaTeamManager;
class Button;
class Text;

// What an order costs. Locks the button of its object, and shows the price in red, while the local player has less.
class EnergyPrice final : public Component
{
public:
    int Amount = 0; // set by the template, like the next one
    Text* Shown = nullptr;

    void Inject(Container& services) override;
    void Awake() override;

private:
    void Show(Fixed energy);

    ArenaTeamManager* _teams = nullptr;
};
