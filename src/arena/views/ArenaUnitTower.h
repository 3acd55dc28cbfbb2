#pragma once
#include "arena/views/PlainView.h"
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Event.h"

namespace QvSim
{
class UnitTower;
}
class ArenaTowerSlot;

// A slug tower. Made with the slot's view it stands on.
class ArenaUnitTower final : public PlainView, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::UnitTower& Tower() const { return *_tower; }
    ArenaTowerSlot* Slot() const { return _slot.Get(); }
    Event<> OnTowerDestroyed;

    void FinishConstruction();
    void OnHealthChanged(const QvSim::Damage& damage);
    void FinishedUpgrade(int newRank);
    void StartTrainingSlugs();
    void FinishTrainingSlugs();
    void StartDestroy(); // plays its end and destroys itself

private:
    const QvSim::UnitTower* _tower = nullptr;
    Handle<ArenaTowerSlot> _slot;
};
Template ArenaUnitTowerTemplate();
