#pragma once
#include "arena/input/WorldGestures.h"
#include "arena/views/IArenaMenus.h"
#include "engine/scene/Component.h"
#include "hud/menus/ArenaUIMenu.h"

class ArenaCommandInterface;
class ArenaTeamManager;
namespace QvSim
{
class SimWorld;
class TowerSlot;
struct IDataInstance;
} // namespace QvSim

// Fills the one world menu for what the player tapped, and gives the orders that are chosen there.
class ArenaWorldMenus final : public Component, public IArenaMenus, public IWorldGestureInputHandler
{
public:
    ArenaUIMenu* Menu = nullptr; // set by the template

    void OpenBuildMenu(ArenaTowerSlot& slot) override;
    void OpenSlugTowerMenu(ArenaUnitTower& tower, bool isOwn) override;
    void OpenDefenseTowerMenu(ArenaDefenseTower& tower, bool isOwn) override;
    void OpenNexusMenu(ArenaNexus& nexus) override;
    void OpenResourcePatchMenu(ArenaResourcePatch& patch) override;
    void OpenGeyserMenu(ArenaResourceGeyser& geyser) override;

    void OnTapGesture(const WorldGestureTap&) override { Menu->Hide(); }

    void Inject(Container& services) override;
    void Start() override;

private:
    template <class Tower>
    void OfferUpgrade(const Tower& tower, bool (ArenaCommandInterface::*upgrade)(const Tower&));
    template <class Tower>
    void OfferSale(const Tower& tower, bool (ArenaCommandInterface::*sell)(const Tower&));
    void OfferTowers(const QvSim::TowerSlot& slot); // all but the one that stands there
    void OfferChange(SceneObject& tower, const QvSim::TowerSlot& slot);
    void OfferGorvald(const QvSim::TowerSlot& slot);

    PicturePtr RankPicture(int rank) const;           // that an upgrade leads to
    PicturePtr Own(const std::string& address) const; // in the player's colour
    // The order for an entity, unless it is gone by the time it is given.
    template <class Entity, class Order>
    std::function<void()> IfStillThere(const Entity& entity, Order order) const;

    Container* _services = nullptr;
    ArenaCommandInterface* _cmds = nullptr;
    ArenaTeamManager* _teams = nullptr;
    QvSim::SimWorld* _world = nullptr;
};
