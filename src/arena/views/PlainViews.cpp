// Plain looks for every view, until each has its own file.
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaAreaEffect.h"
#include "arena/views/ArenaDefenseTower.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaNexus.h"
#include "arena/views/ArenaProjectile.h"
#include "arena/views/ArenaResourceExtractor.h"
#include "arena/views/ArenaResourceGeyser.h"
#include "arena/views/ArenaResourcePatch.h"
#include "arena/views/ArenaSlug.h"
#include "arena/views/ArenaTowerSlot.h"
#include "arena/views/ArenaTransformInterpolator.h"
#include "arena/views/ArenaUnitTower.h"
#include "arena/views/ArenaWorker.h"
#include "arena/views/IArenaMenus.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/TouchArea.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/Gorvald.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitTower.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/kinds/AreaEffectDispenserDI.h"
#include "sim/kinds/ISimSlugInstanceData.h"

using namespace QvSim;

namespace
{
// The shared recipe for views that need only their own component and perhaps a touch area. With a
// touch size of 0 the object gets no TouchArea, so code that fetches one must belong to a view
// made with a size.
template <class View>
Template Plain(std::string name, float touchSize = 0)
{
    // The size is captured by value, because the template runs this after Plain has returned.
    return {std::move(name), [touchSize](SceneObject& object) {
                object.Add<View>();
                if (touchSize > 0) {
                    auto& touch = object.Add<TouchArea>();
                    touch.Size = {touchSize, touchSize, touchSize};
                    // Raised by half its size so that the cube stands on the object's origin: a
                    // size of 3 reaches from 0 to 3.
                    touch.Center = {0, touchSize / 2, 0};
                }
            }};
}

// The menus are looked up on each press and may be absent. Callers test for null, and the press
// then does nothing.
IArenaMenus* Menus(const Component& view)
{
    return view.Object().Services().Find<IArenaMenus>();
}
ArenaTeamManager& Teams(const Component& view)
{
    return view.Object().Services().Get<ArenaTeamManager>();
}
} // namespace

// ---------------------------------------------------------------- nexus
Template ArenaNexusTemplate()
{
    return Plain<ArenaNexus>("Nexus", 3);
}
void ArenaNexus::Inject(Container& services)
{
    PlainView::Inject(services);
    _nexus = &services.Get<const QvSim::Nexus>();
}
void ArenaNexus::Awake()
{
    Show("Pictures/buildings/nexus", 3.4f, _nexus->Owner());
}
void ArenaNexus::OnPointerPress(const PointerEvent&)
{
    const SimTeam* team = _nexus->Owner().TryGetTeamOwner();
    // The test of team comes before the comparison, so that a nexus of nobody does not count as
    // the player's own when the local team is null too.
    if (IArenaMenus* menus = Menus(*this); menus && team && team == Teams(*this).LocalPlayerTeam())
        menus->OpenNexusMenu(*this);
}
// The amount of damage is not used: the bar is read from the body, which must already hold the new
// health when this is called.
void ArenaNexus::TakeDamage(const Damage&)
{
    ShowHealth(_nexus->Body);
}
void ArenaNexus::FinishedUpgrade(int) {}
void ArenaNexus::DoDestroy()
{
    // Only the picture changes, on the same sprite and a little lower. The object stays in the
    // scene, and the ruin is given an empty owner instead of the nexus's.
    Show("Pictures/buildings/nexus_ruin", 2.4f, {});
}

// ---------------------------------------------------------------- tower slot
Template ArenaTowerSlotTemplate()
{
    return Plain<ArenaTowerSlot>("TowerSlot", 1.6f);
}
void ArenaTowerSlot::Inject(Container& services)
{
    PlainView::Inject(services);
    _slot = &services.Get<const TowerSlot>();
}
void ArenaTowerSlot::Awake()
{
    Show("Pictures/marks/slot", 1.6f, _slot->Owner());
    // The sprite exists only after Show. These settings lay it on the ground, centred on the slot,
    // and they last through later calls of Show, which leave them alone.
    auto* sprite = Object().Get<SpriteRenderer>();
    sprite->IsFlat = true;
    sprite->Layer = WorldLayer::Marks;
    sprite->Pivot = {0.5f, 0.5f};
}
void ArenaTowerSlot::OnPointerPress(const PointerEvent&)
{
    const SimTeam* team = _slot->Owner().TryGetTeamOwner();
    if (IArenaMenus* menus = Menus(*this);
        menus && team && team == Teams(*this).LocalPlayerTeam() && !_slot->HasTower())
        menus->OpenBuildMenu(*this);
}
EntityRef ArenaTowerSlot::CapturableRef() const
{
    return _slot->Ref;
}
void ArenaTowerSlot::PlaceScaffolding() {}
void ArenaTowerSlot::CapturedBy(const SimTeam*)
{
    // The new owner is read from the slot and not from the argument, so the simulation has to
    // change the owner before it calls this.
    Show("Pictures/marks/slot", 1.6f, _slot->Owner());
}
void ArenaTowerSlot::AttachTower(ArenaUnitTower& tower)
{
    AttachedUnitTower = tower;
    // While a tower stands here the slot takes no presses, which leaves them to the tower's own
    // touch area. RemoveTower turns it on again.
    Object().Get<TouchArea>()->SetEnabled(false);
}
void ArenaTowerSlot::AttachTower(ArenaDefenseTower& tower)
{
    AttachedDefenseTower = tower;
    Object().Get<TouchArea>()->SetEnabled(false);
}
void ArenaTowerSlot::RemoveTower(const Component& tower)
{
    // Only the tower that is attached may free the slot. A late call from one that was replaced
    // would otherwise cut the link to its successor and open the slot to presses beneath it.
    if (AttachedUnitTower.Get() != &tower && AttachedDefenseTower.Get() != &tower)
        return;
    AttachedUnitTower = nullptr;
    AttachedDefenseTower = nullptr;
    Object().Get<TouchArea>()->SetEnabled(true);
}

// ---------------------------------------------------------------- towers
Template ArenaUnitTowerTemplate()
{
    return Plain<ArenaUnitTower>("SlugTower", 1.8f);
}
void ArenaUnitTower::Inject(Container& services)
{
    PlainView::Inject(services);
    _tower = &services.Get<const UnitTower>();
    // The container has to provide the slot's view as well as the simulated tower, since Awake
    // attaches the tower to it.
    _slot = services.Get<ArenaTowerSlot>();
}
void ArenaUnitTower::Awake()
{
    Show("Pictures/slug_towers/" + _tower->ResId(), 2.4f, _tower->Owner());
    _slot->AttachTower(*this);
}
void ArenaUnitTower::OnPointerPress(const PointerEvent&)
{
    if (IArenaMenus* menus = Menus(*this))
        menus->OpenSlugTowerMenu(*this, Teams(*this).IsLocalPlayer(_tower->Owner().TryGetPlayerOwner()));
}
void ArenaUnitTower::FinishConstruction() {}
void ArenaUnitTower::OnHealthChanged(const Damage&)
{
    ShowHealth(_tower->Body);
}
void ArenaUnitTower::FinishedUpgrade(int) {}
void ArenaUnitTower::StartTrainingSlugs() {}
void ArenaUnitTower::FinishTrainingSlugs() {}
void ArenaUnitTower::StartDestroy()
{
    // The slot is freed before the event goes out, so whoever listens finds it empty, and the
    // object is destroyed last. The test covers a slot that is already gone.
    if (_slot)
        _slot->RemoveTower(*this);
    OnTowerDestroyed.Publish();
    Object().Destroy();
}

Template ArenaDefenseTowerTemplate()
{
    return Plain<ArenaDefenseTower>("DefenseTower", 1.8f);
}
void ArenaDefenseTower::Inject(Container& services)
{
    PlainView::Inject(services);
    _tower = &services.Get<const DefenseTower>();
    _slot = services.Get<ArenaTowerSlot>();
}
void ArenaDefenseTower::Awake()
{
    Show("DefenseTowers/Icon/" + _tower->ResId(), 2.4f, _tower->Owner());
    // The overload for defense towers fills the slot's other link. RemoveTower clears both, so the
    // slot needs no record of which kind stood there.
    _slot->AttachTower(*this);
}
void ArenaDefenseTower::OnPointerPress(const PointerEvent&)
{
    if (IArenaMenus* menus = Menus(*this))
        menus->OpenDefenseTowerMenu(*this, Teams(*this).IsLocalPlayer(_tower->Owner().TryGetPlayerOwner()));
}
void ArenaDefenseTower::FinishConstruction() {}
void ArenaDefenseTower::OnHealthChanged(const Damage&)
{
    ShowHealth(_tower->Body);
}
void ArenaDefenseTower::OnMaxHealthChanged(int)
{
    // A new maximum changes the share even when the health does not: 50 of 100 fills half the bar,
    // 50 of 120 about 42%.
    ShowHealth(_tower->Body);
}
void ArenaDefenseTower::FinishedUpgrade(int) {}
void ArenaDefenseTower::StartDestroy()
{
    // The same order as for the slug tower: free the slot, tell the listeners, then destroy.
    if (_slot)
        _slot->RemoveTower(*this);
    OnTowerDestroyed.Publish();
    Object().Destroy();
}

// ---------------------------------------------------------------- resources
Template ArenaResourcePatchTemplate()
{
    // No touch size is given, so a patch takes no presses.
    return Plain<ArenaResourcePatch>("ResourcePatch");
}
void ArenaResourcePatch::Inject(Container& services)
{
    PlainView::Inject(services);
    _patch = &services.Get<const QvSim::ResourcePatch>();
}
void ArenaResourcePatch::Awake()
{
    Show("Pictures/buildings/resource_patch", 1.6f, _patch->Owner());
}
void ArenaResourcePatch::ResourcesHarvested(int) {}
void ArenaResourcePatch::UpdateWorkerCount() {}

Template ArenaResourceGeyserTemplate()
{
    return Plain<ArenaResourceGeyser>("Geyser");
}
void ArenaResourceGeyser::Inject(Container& services)
{
    PlainView::Inject(services);
    _geyser = &services.Get<const ResourceGeyser>();
}
void ArenaResourceGeyser::Awake()
{
    Show("Pictures/buildings/geyser", 1.5f, _geyser->Owner());
}
EntityRef ArenaResourceGeyser::CapturableRef() const
{
    return _geyser->Ref;
}
void ArenaResourceGeyser::CapturedBy(const SimTeam*)
{
    // Shown anew only for the tint: picture and height are as in Awake, and the owner comes from
    // the geyser itself.
    Show("Pictures/buildings/geyser", 1.5f, _geyser->Owner());
}

Template ArenaResourceExtractorTemplate()
{
    return Plain<ArenaResourceExtractor>("Extractor");
}
void ArenaResourceExtractor::Inject(Container& services)
{
    PlainView::Inject(services);
    _extractor = &services.Get<const ResourceExtractor>();
    _geyser = services.Get<ArenaResourceGeyser>();
}
void ArenaResourceExtractor::Awake()
{
    Show("Pictures/buildings/extractor", 1.9f, _extractor->Owner());
}
void ArenaResourceExtractor::FinishConstruction() {}
void ArenaResourceExtractor::OnHealthChanged(const Damage&)
{
    ShowHealth(_extractor->Body);
}
void ArenaResourceExtractor::GenerateResources(int) {}
void ArenaResourceExtractor::StartDestroy()
{
    Object().Destroy();
}

Template ArenaWorkerTemplate()
{
    return Plain<ArenaWorker>("Worker");
}
void ArenaWorker::Inject(Container& services)
{
    PlainView::Inject(services);
    _worker = &services.Get<const WorkerAgent>();
}
void ArenaWorker::Awake()
{
    Show("WorkerIcons/flopper", 0.9f, _worker->Owner());
    // Added here and not in the template, so that it can be given the worker at once. Inject has
    // to have found the worker by then.
    Object().Add<ArenaTransformInterpolator>().Follow(*_worker);
}
void ArenaWorker::RefreshHealthBar()
{
    ShowHealth(_worker->Body);
}

// ---------------------------------------------------------------- slugs and Gorvalds
Template ArenaSlugTemplate()
{
    // Slugs, and Gorvalds below, carry PlainView as a component beside their own, where buildings
    // derive from it. Their methods therefore fetch it from the object.
    return {"Slug", [](SceneObject& object) {
                object.Add<ArenaSlug>();
                object.Add<PlainView>();
                object.Add<ArenaTransformInterpolator>();
            }};
}
void ArenaSlug::DoConfigure(const ConfigRequest<ArenaSlugConfig>& request, const Lifecycle<ArenaSlug>&)
{
    const ArenaSlugConfig* config = request.TryGetConfigData();
    // Without config data the view is left as it was, and _unit is not set. The other methods use
    // _unit untested, so a real configuration has to come before them.
    if (!config)
        return;
    _unit = config->Unit;
    Object().Get<PlainView>()->Show("SlugIcons/" + _unit->Data->ResourceId, 1.1f, _unit->Owner());
    // Comes after Show, which makes the sprite that the bar is placed by. It also resets the bar
    // of a reused view, which may still show the health of the slug before.
    Object().Get<PlainView>()->ShowHealth(_unit->Body);
    Object().Get<ArenaTransformInterpolator>()->Follow(*_unit);
}
void ArenaSlug::PlaySpawnSpecialEffects() {}
void ArenaSlug::UseAbility(const SlugAbility&, std::optional<Vector3>) {}
void ArenaSlug::TakeDamage(const Damage&)
{
    Object().Get<PlainView>()->ShowHealth(_unit->Body);
}
void ArenaSlug::AddStatusEffect(const StatusEffectDI&) {}
void ArenaSlug::RemoveStatusEffect(const StatusEffectDI&) {}
void ArenaSlug::PlayDeathSpecialEffects() {}
void ArenaSlug::Finish()
{
    // The interpolator lets go before the lifecycle ends, so that a finished view no longer
    // follows its old unit.
    Object().Get<ArenaTransformInterpolator>()->Finish();
    FinishCurrentLifecycleInternal();
}

Template ArenaGorvaldTemplate()
{
    return {"Gorvald", [](SceneObject& object) {
                object.Add<ArenaGorvald>();
                object.Add<PlainView>();
            }};
}
void ArenaGorvald::DoConfigure(const ConfigRequest<ArenaGorvaldConfig>& request, const Lifecycle<ArenaGorvald>&)
{
    const ArenaGorvaldConfig* config = request.TryGetConfigData();
    if (!config)
        return;
    _gorvald = config->Gorvald;
    Object().Get<PlainView>()->Show("Icons/Gorvalds/" + _gorvald->ResId(), 2.2f, _gorvald->Owner());
    // A Gorvald has no interpolator, so its place is set directly here and again in
    // MoveToPosition.
    Object().SetPosition(FixUtil::ToVec3(_gorvald->CurrentGorvaldAreaPosition));
}
void ArenaGorvald::PlayIntroLine() {}
void ArenaGorvald::PlayAbilityLine() {}
void ArenaGorvald::OnUsedAbility() {}
void ArenaGorvald::OnHealthChanged(const Damage&)
{
    Object().Get<PlainView>()->ShowHealth(_gorvald->Body);
}
void ArenaGorvald::MoveToPosition(FixedVector2, FixedVector2 areaPosition, std::uint64_t)
{
    // Only the area position counts. The view jumps there at once, and the first position and the
    // number are ignored.
    Object().SetPosition(FixUtil::ToVec3(areaPosition));
}
void ArenaGorvald::StartDespawn(GorvaldDespawnConfig::Style) {}
void ArenaGorvald::Finish()
{
    FinishCurrentLifecycleInternal();
}

// ---------------------------------------------------------------- projectiles and areas
Template ArenaProjectileTemplate()
{
    return {"Projectile", [](SceneObject& object) {
                object.Add<ArenaProjectile>();
                object.Add<ArenaTransformInterpolator>();
                object.Add<SpriteRenderer>(nullptr, 0.5f);
            }};
}
void ArenaProjectile::Pool::OnCreated(ArenaProjectile& item)
{
    // Kept so that Impact can hand the projectile back without knowing who launched it.
    item._pool = this;
    // Items made ahead of need stay inactive until OnSpawned wakes them.
    item.Object().SetActive(false);
}
void ArenaProjectile::Pool::OnSpawned(ArenaProjectile& item)
{
    item.Object().SetActive(true);
}
void ArenaProjectile::Pool::Reinitialize(const SimpleProjectile& projectile, ArenaProjectile& item)
{
    // Keeps the address and no copy, so the simulated projectile has to live as long as the view
    // uses it.
    item._projectile = &projectile;
}
void ArenaProjectile::Pool::OnDespawned(ArenaProjectile& item)
{
    item.Object().SetActive(false);
}
void ArenaProjectile::Launch()
{
    // Set at each launch, because a reused view may still carry the picture of another kind.
    // Reinitialize must have set the projectile before.
    Object().Get<SpriteRenderer>()->Picture =
        Object().Services().Get<Assets>().Get<Picture>("Pictures/projectiles/" + _projectile->ResId());
    Object().Get<ArenaTransformInterpolator>()->Follow(*_projectile, {0, 0.5f, 0});
}
void ArenaProjectile::Impact(const Vector3&)
{
    // Following stops before the view goes back to the pool, where it waits for its next launch
    // instead of being destroyed.
    Object().Get<ArenaTransformInterpolator>()->Finish();
    _pool->Despawn(*this);
}

Template ArenaAreaEffectTemplate()
{
    return Plain<ArenaAreaEffect>("AreaEffect");
}
void ArenaAreaEffect::Inject(Container& services)
{
    PlainView::Inject(services);
    _dispenser = &services.Get<const EffectDispenser>();
}
void ArenaAreaEffect::Awake()
{
    // The sprite's height is the diameter, so a radius of 3 gives a picture 6 units high. The
    // empty owner stands for an area that wears no team's tint.
    Show("Pictures/areas/" + _dispenser->DispenserData->ResId, _dispenser->DispenserData->Radius.ToFloat() * 2, {});
    auto* sprite = Object().Get<SpriteRenderer>();
    sprite->IsFlat = true;
    sprite->Layer = WorldLayer::Marks;
    sprite->Pivot = {0.5f, 0.5f};
}
void ArenaAreaEffect::Finish()
{
    Object().Destroy();
}
