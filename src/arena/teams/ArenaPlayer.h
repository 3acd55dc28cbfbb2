#pragma once
#include "reactive/ReactiveProperty.h"
#include "sim/players/SimPlayer.h"

// A player of the battle as the interface sees it. Its energy changes when the battle reports a change.
class ArenaPlayer
{
public:
    explicit ArenaPlayer(QvSim::SimPlayer& player) : Player(player), _presentationEnergy(player.Energy) {}

    QvSim::SimPlayer& Player;
    QvSim::PlayerNumber PlayerNumber() const { return Player.PlayerNumber; }
    int PlayerLevel() const { return Player.Setup.PlayerLevel; }
    Fixed SimEnergy() const { return Player.Energy; }

    bool CanAfford(int energy) const { return Player.CanAfford(energy); }

    const ReadOnlyReactiveProperty<Fixed>& PresentationEnergy() const { return _presentationEnergy; }
    void UpdateEnergy() { _presentationEnergy.Set(Player.Energy); }

private:
    ReactiveProperty<Fixed> _presentationEnergy;
};
