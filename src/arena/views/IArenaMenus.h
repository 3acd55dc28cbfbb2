#pragma once

class ArenaDefenseTower;
class ArenaNexus;
class ArenaResourceGeyser;
class ArenaResourcePatch;
class ArenaTowerSlot;
class ArenaUnitTower;

// The menus that open over buildings and sites when the player taps them. The view has checked that it may.
class IArenaMenus
{
public:
    virtual ~IArenaMenus() = default;
    virtual void OpenBuildMenu(ArenaTowerSlot& slot) = 0;
    virtual void OpenSlugTowerMenu(ArenaUnitTower& tower, bool isOwn) = 0; // only one's own can be upgraded and sold
    virtual void OpenDefenseTowerMenu(ArenaDefenseTower& tower, bool isOwn) = 0;
    virtual void OpenNexusMenu(ArenaNexus& nexus) = 0;
    virtual void OpenResourcePatchMenu(ArenaResourcePatch& patch) = 0;
    virtual void OpenGeyserMenu(ArenaResourceGeyser& geyser) = 0;
};
