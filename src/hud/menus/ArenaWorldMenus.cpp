#include "hud/menus/ArenaWorldMenus.h"

#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaDefenseTower.h"
#include "arena/views/ArenaNexus.h"
#include "arena/views/ArenaResourceGeyser.h"
#include "arena/views/ArenaResourcePatch.h"
#include "arena/views/ArenaTowerSlot.h"
#include "arena/views/ArenaUnitTower.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "hud/buttons/LocalGorvald.h"
#include "hud/menus/TowerSwap.h"
#include "hud/parts/HudParts.h"
#include "hud/parts/ItemText.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"

using namespace QvSim;

namespace
{
// How high things reach in the world: the menu opens above them.
constexpr float SlotHeight = 0.4f;
constexpr float TowerHeight = 2;
constexpr float NexusHeight = 3.4f;
constexpr float SiteHeight = 1.6f;
} // namespace

void ArenaWorldMenus::Inject(Container& services)
{
    _services = &services;
    _cmds = &services.Get<ArenaCommandInterface>();
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<SimWorld>();
}

void ArenaWorldMenus::Start()
{
    _services->Get<IWorldGestureInput>().AddHandler(*this);
}

PicturePtr ArenaWorldMenus::Own(const std::string& address) const
{
    return FindPicture(Object(), address, _teams->LocalPlayerConfig()->Colors->ColorTexture);
}

PicturePtr ArenaWorldMenus::RankPicture(int rank) const
{
    return FindPicture(Object(), "Pictures/frames/rank_" + std::to_string(std::clamp(rank, 1, 5)));
}

template <class Entity, class Order>
std::function<void()> ArenaWorldMenus::IfStillThere(const Entity& entity, Order order) const
{
    return [world = _world, ref = entity.Ref, order] {
        if (const Entity* there = world->Get<Entity>(ref))
            order(*there);
    };
}

// ---------------------------------------------------------------- towers
void ArenaWorldMenus::OpenBuildMenu(ArenaTowerSlot& slot)
{
    Menu->Open(slot.Object(), SlotHeight, "Build a tower");
    OfferTowers(slot.Slot());
}

void ArenaWorldMenus::OpenSlugTowerMenu(ArenaUnitTower& view, bool isOwn)
{
    const UnitTower& tower = view.Tower();
    Menu->Open(view.Object(), TowerHeight, ItemText::NameOf(tower.SlugData()));
    if (!isOwn)
        return;
    OfferUpgrade(tower, &ArenaCommandInterface::UpgradeSlug);
    const int waiting = tower.Queue.NumQueued;
    if (tower.CanQueueSlugToTrain())
        Menu->Offer({.Name = "Train",
                     .Picture = Own("SlugIcons/" + tower.ResId()),
                     .Label = waiting > 0 ? Format("Train ({0} waiting)", waiting) : "Train one more",
                     .Cost = tower.SlugData().SlugSpawnCost,
                     .Choose = IfStillThere(tower, [this](const UnitTower& it) { _cmds->QueueSlugToTrain(it); })});
    OfferChange(view.Object(), tower.Slot());
    OfferGorvald(tower.Slot());
    OfferSale(tower, &ArenaCommandInterface::SellSlugTower);
}

void ArenaWorldMenus::OpenDefenseTowerMenu(ArenaDefenseTower& view, bool isOwn)
{
    const DefenseTower& tower = view.Tower();
    Menu->Open(view.Object(), TowerHeight, ItemText::NameOf(tower.TowerData()));
    if (!isOwn)
        return;
    OfferUpgrade(tower, &ArenaCommandInterface::UpgradeDefenseTower);
    OfferChange(view.Object(), tower.Slot());
    OfferGorvald(tower.Slot());
    OfferSale(tower, &ArenaCommandInterface::SellDefenseTower);
}

template <class Tower>
void ArenaWorldMenus::OfferUpgrade(const Tower& tower, bool (ArenaCommandInterface::*upgrade)(const Tower&))
{
    if (const auto* next = tower.Upgrades.NextUpgrade())
        Menu->Offer({.Name = "Upgrade",
                     .Picture = RankPicture(next->Rank),
                     .Label = "Upgrade",
                     .Plate = "button",
                     .Cost = next->Cost,
                     .Choose = IfStillThere(tower, [this, upgrade](const Tower& it) { (_cmds->*upgrade)(it); })});
}

template <class Tower>
void ArenaWorldMenus::OfferSale(const Tower& tower, bool (ArenaCommandInterface::*sell)(const Tower&))
{
    Menu->Offer({.Name = "Sell",
                 .Picture = FindPicture(Object(), "Pictures/hud/trash"),
                 .Label = "Remove",
                 .Plate = "button_red",
                 .Choose = IfStillThere(tower, [this, sell](const Tower& it) { (_cmds->*sell)(it); })});
}

void ArenaWorldMenus::OfferTowers(const TowerSlot& slot)
{
    const ArenaPlayer* player = _cmds->ActiveLocalPlayer();
    if (!player)
        return Log::Error("Didn't find any local players");
    const std::string standing = KindOfTowerOn(*_world, slot);
    const auto offer = [&](const IDataInstance& kind, const char* pictures, int cost) {
        if (kind.ResourceId == standing)
            return;
        const auto build = [this, id = kind.ResourceId](const TowerSlot& it) { OrderTower(*_cmds, *_world, it, id); };
        Menu->Offer({.Name = kind.ResourceId,
                     .Picture = Own(pictures + kind.ResourceId),
                     .Label = ItemText::NameOf(kind),
                     .Cost = cost,
                     .Choose = IfStillThere(slot, build)});
    };
    for (const auto& slug : player->Player.Loadout.Slugs.All)
        offer(*slug, "Pictures/slug_towers/", slug->TowerBuildCost);
    for (const auto& building : player->Player.Loadout.Buildings.All)
        offer(*building, "DefenseTowers/Icon/", building->EnergyCost);
}

void ArenaWorldMenus::OfferChange(SceneObject& tower, const TowerSlot& slot)
{
    const auto open = [this, view = Handle(tower)](const TowerSlot& it) {
        if (!view)
            return;
        Menu->Open(*view, TowerHeight, "Change it into");
        OfferTowers(it);
    };
    Menu->Offer({.Name = "Change",
                 .Picture = FindPicture(Object(), "Pictures/hud/hammer"),
                 .Label = "Change",
                 .Choose = IfStillThere(slot, open)});
}

void ArenaWorldMenus::OfferGorvald(const TowerSlot& slot)
{
    const Gorvald* gorvald = TryGetLocalGorvald(*_teams, *_world);
    if (!gorvald || !gorvald->IsAlive() || !gorvald->FinishedMoveCooldown || gorvald->Position == slot.Position)
        return;
    const auto call = [this](const TowerSlot& it) {
        if (const Gorvald* called = TryGetLocalGorvald(*_teams, *_world))
            _cmds->MoveGorvald(it, *called);
    };
    Menu->Offer({.Name = "MoveGorvald",
                 .Picture = Own("Icons/Gorvalds/" + gorvald->ResId()),
                 .Label = "Come here",
                 .Choose = IfStillThere(slot, call)});
}

// ---------------------------------------------------------------- nexus and sites
void ArenaWorldMenus::OpenNexusMenu(ArenaNexus& view)
{
    const Nexus& nexus = view.Nexus();
    const auto* next = nexus.Upgrades.NextUpgrade();
    Menu->Open(view.Object(), NexusHeight, next ? "Your nexus" : "Your nexus earns all it can");
    if (next)
        Menu->Offer({.Name = "Upgrade",
                     .Picture = RankPicture(next->Rank),
                     .Label = "Earn more",
                     .Plate = "button",
                     .Cost = next->Cost,
                     .Choose = IfStillThere(nexus, [this](const Nexus& it) { _cmds->UpgradeResourceNexus(it); })});
}

// The worker is always that of the owning team's first player.
void ArenaWorldMenus::OpenResourcePatchMenu(ArenaResourcePatch& view)
{
    const ResourcePatch& patch = view.ResourcePatch();
    const SimTeam* team = patch.Owner().TryGetTeamOwner();
    const SimPlayer* first = patch.IsCaptured && team ? _teams->TryGetFirstPlayer(team->TeamNumber) : nullptr;
    const auto worker = first ? first->Loadout.WorkerData : nullptr;
    if (!worker)
        return;
    Menu->Open(view.Object(), SiteHeight, "Energy to carry home");
    Menu->Offer(
        {.Name = "Worker",
         .Picture = Own("WorkerIcons/flopper"),
         .Label = "Worker",
         .Cost = worker->WorkerSpawnCost,
         .Choose = IfStillThere(patch, [this, worker](const ResourcePatch& it) { _cmds->BuildWorker(it, *worker); })});
}

void ArenaWorldMenus::OpenGeyserMenu(ArenaResourceGeyser& view)
{
    const ResourceGeyser& geyser = view.Geyser();
    if (!geyser.CapturingOwner)
        return;
    Menu->Open(view.Object(), SiteHeight, geyser.AttachedExtractor ? "Pays you energy" : "Energy from the ground");
    if (!geyser.AttachedExtractor)
        Menu->Offer({.Name = "Extractor",
                     .Picture = Own("Pictures/buildings/extractor"),
                     .Label = "Build Extractor",
                     .Cost = ResourceGeyser::ExtractorCost,
                     .Choose = IfStillThere(geyser, [this](const ResourceGeyser& it) { _cmds->BuildExtractor(it); })});
}
