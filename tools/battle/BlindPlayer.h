#pragma once
#include "ScriptedPlayer.h"

// Taps the same places in the same order for ever, about once a second, whatever happens. Whoever wins like that has
// met nothing that was worth a look.
class BlindPlayer final : public ScriptedPlayer
{
public:
    enum class Round { Builds, Trains, Defends }; // each does what the one before it does, too
    BlindPlayer(Round round, unsigned seed) : ScriptedPlayer(seed), _round(round), _nextKind(Below(4)) {}

private:
    Fixed SecondsToNextOrder() override { return Fixed::Ratio(8 + Below(5), 10); }
    void Act() override;
    void CastBeforeHome(std::size_t ability);
    void ImproveIncome();
    void TapNextSlot();
    void Build(const QvSim::TowerSlot& slot);
    void BuildDefense(const QvSim::TowerSlot& slot);
    void UseTower(const QvSim::TowerSlot& slot);

    const Round _round;
    int _nextKind;
    int _step = 0;
    int _nextSlot = 0;
    int _towersBuilt = 0;
    bool _isSavingUp = false; // for a defense tower
};
