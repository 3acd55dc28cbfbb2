#include "sim/entities/TowerSlot.h"

namespace QvSim
{

void TowerSlot::Configure(const Config& config)
{
    Position = config.Position;
    ClearTower();
    ConfigureCapture(config.Owner, 2, config.Position);
    CanBeCaptured = config.Capturable;
    PositionId = config.PositionId;
    MultiplayerOnly = config.MultiplayerOnly;
    LockedToPlayerNumOnTeam = config.LockedToPlayerNumOnTeam;
}

void TowerSlot::PlaceSlugTower(EntityRef tower)
{
    ClearTower();
    SlugTowerRef = tower;
}

void TowerSlot::PlaceDefenseTower(EntityRef tower)
{
    ClearTower();
    DefenseTowerRef = tower;
}

void TowerSlot::LoseTower(bool soldTower)
{
    ClearTower();
    if (CanBeCaptured && !soldTower)
        ReleaseCapture();
}

void TowerSlot::ClearTower()
{
    SlugTowerRef = {};
    DefenseTowerRef = {};
}

void TowerSlot::OnCaptured(SimTeam& team)
{
    Notify(&ITowerSlotListener::Captured, *this, team);
}

void TowerSlot::OnReleased()
{
    Notify(&ITowerSlotListener::Released, *this);
}

} // namespace QvSim
