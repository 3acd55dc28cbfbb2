#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Event.h"

class ArenaFeedback;
class ArenaTeamManager;
class ArenaTowerSlot;
class ArenaUnitHealthBar;
class BarRenderer;
class BuildingRig;
class IArenaMenus;
namespace QvSim
{
class BaseEntity;
class Destructible;
class TimedOperation;
} // namespace QvSim

// What slug towers and defense towers have in common: they drop into their slot, are built behind scaffolding, stand
// there until they are sold or destroyed, and open a menu when the player taps them.
class ArenaTower : public Component, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Update() override;
    void OnPointerPress(const PointerEvent& event) override;

    ArenaTowerSlot* Slot() const { return _slot.Get(); }
    Event<> OnTowerDestroyed;

    void FinishConstruction();
    void FinishedUpgrade(int newRank);
    void StartDestroy(); // plays its end and destroys itself

    // The function adds the view and, below it, its body.
    static Template MakeTemplate(std::string name, const std::function<void(SceneObject&)>& addView);

protected:
    struct Shown {
        const QvSim::BaseEntity* Entity = nullptr;
        const QvSim::Destructible* Body = nullptr;
        const QvSim::TimedOperation* Construction = nullptr;
        PicturePtr Picture;
        int Level = 1;
        int Rank = 0;
    };
    void Show(const Shown& shown); // once, in Awake
    void ShowDamage(const QvSim::Damage& damage, bool raisesAlert);
    void RefreshHealthBar();

    Container& Services() const { return *_services; }
    BuildingRig& Rig() const { return *_rig; }
    bool IsBuilt() const;

private:
    bool IsLocal() const;

    Container* _services = nullptr;
    ArenaTeamManager* _teams = nullptr;
    IArenaMenus* _menus = nullptr; // may be missing
    ArenaFeedback* _feedback = nullptr;
    BuildingRig* _rig = nullptr; // these are parts of the same template
    ArenaUnitHealthBar* _healthBar = nullptr;
    BarRenderer* _progress = nullptr;
    Handle<ArenaTowerSlot> _slot;
    Shown _shown;
    bool _hasLanded = false;
};
