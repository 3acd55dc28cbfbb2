#pragma once
#include "reactive/ReactiveProperty.h"
#include "sim/players/SimPlayer.h"

namespace QvSim
{
class TowerSlot;
}

// A player of the battle as the interface sees it. Its energy changes when the battle reports a change.
class ArenaPlayer
{
public:
    explicit ArenaPlayer(QvSim::SimPlayer& player) : Player(player), _presentationEnergy(player.Energy) {}

    QvSim::SimPlayer& Player;
    QvSim::PlayerNumber PlayerNumber() const { return Player.PlayerNumber; }
    int PlayerLevel() const { return Player.Setup.PlayerLevel; }
    Fixed SimEnergy() const { return Player.Energy; }

    bool TrySpendEnergy(int amount) const { return Player.Energy >= amount; } // only tells; the battle spends
    bool MayBuildOn(const QvSim::TowerSlot& slot) const; // free, the team's, and not kept for somebody else

    const ReadOnlyReactiveProperty<Fixed>& PresentationEnergy() const { return _presentationEnergy; }
    void UpdateEnergy() { _presentationEnergy.Set(Player.Energy); }

private:
    ReactiveProperty<Fixed> _presentationEnergy;
};
