#pragma once
#include "arena/views/IArenaCapturable.h"
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

#include <optional>

class ArenaAssetLibrary;
class ArenaDefenseTower;
class ArenaFeedback;
class ArenaUnitTower;
class Assets;
struct GameAssetsScriptable;
class IArenaMenus;
class IArenaSimClient;
struct OwnerLook;
namespace QvSim
{
class BaseEntity;
class SimTeam;
class TowerSlot;
} // namespace QvSim

// A place for a tower.
class ArenaTowerSlot final : public Component, public IArenaCapturable, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::TowerSlot& Slot() const { return *_slot; }
    QvSim::EntityRef CapturableRef() const override;

    void PlaceScaffolding(); // a tower was ordered here; it goes away when the order is refused
    void RemoveScaffolding();
    void CapturedBy(const QvSim::SimTeam* team);
    void AttachTower(ArenaUnitTower& tower);
    void AttachTower(ArenaDefenseTower& tower);
    void RemoveTower(const Component& tower); // if it is the one that stands here

    Handle<ArenaUnitTower> AttachedUnitTower; // at most one of the two
    Handle<ArenaDefenseTower> AttachedDefenseTower;

private:
    void ShowOwner(const QvSim::SimTeam* team);
    void Wear(const OwnerLook& look);
    void ShowTower(const QvSim::BaseEntity& tower, bool isBuilt);
    void ShowScaffolding();
    void Listen(bool listens);

    Container* _services = nullptr;
    IArenaSimClient* _simClient = nullptr;
    Assets* _assets = nullptr;
    GameAssetsScriptable* _gameAssets = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    IArenaMenus* _menus = nullptr; // may be missing
    ArenaFeedback* _feedback = nullptr;
    SceneObject* _plate = nullptr; // these are parts of the same template
    SceneObject* _scaffolding = nullptr;
    const QvSim::TowerSlot* _slot = nullptr;
    std::optional<int> _towerOrder; // that is not carried out yet
};
Template ArenaTowerSlotTemplate();
