#pragma once
#include "arena/views/IArenaCapturable.h"
#include "arena/views/PlainView.h"
#include "engine/container/Template.h"
#include "engine/ui/PointerHandlers.h"

namespace QvSim
{
class SimTeam;
class TowerSlot;
} // namespace QvSim
class ArenaDefenseTower;
class ArenaUnitTower;

// A place for a tower.
class ArenaTowerSlot final : public PlainView, public IArenaCapturable, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::TowerSlot& Slot() const { return *_slot; }
    QvSim::EntityRef CapturableRef() const override;

    void PlaceScaffolding(); // a tower was ordered here
    void CapturedBy(const QvSim::SimTeam* team);
    void AttachTower(ArenaUnitTower& tower);
    void AttachTower(ArenaDefenseTower& tower);
    void RemoveTower(const Component& tower); // if it is the one that stands here

    Handle<ArenaUnitTower> AttachedUnitTower; // at most one of the two
    Handle<ArenaDefenseTower> AttachedDefenseTower;

private:
    const QvSim::TowerSlot* _slot = nullptr;
};
Template ArenaTowerSlotTemplate();
