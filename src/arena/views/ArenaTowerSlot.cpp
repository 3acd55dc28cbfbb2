/*
 * Shows a tower slot: its plate and ring in the owner's colours, and scaffolding while a tower is
 * ordered or built. PlaceScaffolding shows an order at once, before the battle has carried it out,
 * and Update takes the scaffolding back if no tower has come of it. AttachTower hands the slot
 * over to a tower, with its owner's look, and RemoveTower gives it back. The touch area is on just
 * while the slot is free, so each of these steps switches it together with the scaffolding.
 */
#include "arena/views/ArenaTowerSlot.h"

#include "arena/commands/IArenaSimClient.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/views/ArenaCapturable.h"
#include "arena/views/ArenaDefenseTower.h"
#include "arena/views/ArenaUnitTower.h"
#include "arena/views/IArenaMenus.h"
#include "arena/views/OwnerLook.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/ui/TouchArea.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitTower.h"
#include "sim/players/SimTeam.h"
#include "stage/effects/TeamRing.h"
#include "stage/rigs/BuildingRig.h"
#include "stage/rigs/Motions.h"

namespace
{
constexpr float PlateSize = 1.55f;
constexpr float CaptureSize = 2.35f;
constexpr float ScaffoldingHeight = 1.7f;
constexpr Vector3 InFront{-0.1f, 0, -0.1f}; // of what stands on the slot
} // namespace

Template ArenaTowerSlotTemplate()
{
    return {"TowerSlot", [](SceneObject& object) {
                object.Add<ArenaTowerSlot>();
                object.Add<TeamRing>(2.05f);
                object.Add<ArenaCapturable>();
                auto& touch = object.Add<TouchArea>();
                touch.Size = {1.8f, 0.3f, 1.8f};
                SceneObject& plate = object.AddChild("Plate");
                plate.SetLocalRotation(Quaternion::Euler(0, 45, 0)); // upright to the camera
                auto& wood = plate.Add<SpriteRenderer>(nullptr, PlateSize);
                wood.IsFlat = true;
                wood.Layer = WorldLayer::Marks;
                wood.Order = 1;
                wood.Pivot = {0.5f, 0.5f};
                SceneObject& scaffolding = object.AddChild("Scaffolding");
                scaffolding.SetLocalPosition(InFront);
                AddBuildingBody(scaffolding);
                // Starts switched off, which ShowScaffolding takes as the sign that it still has
                // to set up the rig.
                scaffolding.SetActive(false);
            }};
}

void ArenaTowerSlot::Inject(Container& services)
{
    _services = &services;
    _simClient = &services.Get<IArenaSimClient>();
    _assets = &services.Get<Assets>();
    _gameAssets = &services.Get<GameAssetsScriptable>();
    _pictures = &services.Get<ArenaAssetLibrary>();
    _menus = services.Find<IArenaMenus>();
    _feedback = &services.Get<ArenaFeedback>();
    // The services given here must hold the slot of the battle that this object stands for; the
    // methods below use it without a test.
    _slot = &services.Get<const QvSim::TowerSlot>();
    _plate = Object().Find("Plate");
    _scaffolding = Object().Find("Scaffolding");
}

void ArenaTowerSlot::Awake()
{
    _plate->Get<SpriteRenderer>()->Picture =
        _assets->Get<Picture>(_slot->CanBeCaptured ? "Pictures/marks/slot" : "Pictures/marks/slot_locked");
    Object().Get<ArenaCapturable>()->Watch(*_slot, CaptureSize);
    ShowOwner(_slot->Owner().TryGetTeamOwner());
}

// A slot kept for one player of the team wears that player's colours, whether there is such a player or not.
void ArenaTowerSlot::ShowOwner(const QvSim::SimTeam* team)
{
    const int place = _slot->LockedToPlayerNumOnTeam;
    // Place 0 means that the slot is kept for no single player, so it wears the team's look, as it
    // does without a team.
    if (!team || place == 0)
        return Wear(OwnerLook::Of(team, *_services));
    const TeamColorScriptable& colors = _gameAssets->TeamColors;
    Wear(OwnerLook::Of(colors.GetPlayerColor(team->TeamNumber, place), *_services));
}

void ArenaTowerSlot::Wear(const OwnerLook& look)
{
    _plate->Get<SpriteRenderer>()->OwnerColors = look.Tint;
    Object().Get<TeamRing>()->Show(*look.Colors);
}

void ArenaTowerSlot::OnPointerPress(const PointerEvent&)
{
    if (_menus)
        _menus->OpenMenu(Object(), *_slot);
}

QvSim::EntityRef ArenaTowerSlot::CapturableRef() const
{
    return _slot->Ref;
}

void ArenaTowerSlot::PlaceScaffolding()
{
    // The count of orders at this moment is the key by which Update finds the tower's order, so no
    // other order may be given between that one and this call.
    _towerOrder = _simClient->OrdersGiven();
    ShowScaffolding();
    _feedback->Play(Burst::Dust, Object().Position(), Colors::White, 1.4f);
    _feedback->Shake(Object().Position(), 0.3f);
}

void ArenaTowerSlot::Update()
{
    const auto frame = _towerOrder ? _simClient->FrameOfOrder(*_towerOrder) : std::nullopt;
    // Waits until the order has a frame and the battle is past it: an order for frame 40 is judged
    // from frame 41 on, when its tower would be there.
    if (!frame || _simClient->CurrentFrame().Value() <= *frame)
        return;
    // Forgotten before the outcome is looked at, so each order is judged once.
    _towerOrder.reset();
    // The order was carried out, and ShowTower has already set the scaffolding and the touch area.
    if (AttachedUnitTower || AttachedDefenseTower)
        return;
    RemoveScaffolding();
    Listen(true);
}

void ArenaTowerSlot::Listen(bool listens)
{
    Object().Get<TouchArea>()->SetEnabled(listens);
}

// Its owner may be another player than the one whom the slot stands for.
void ArenaTowerSlot::ShowTower(const QvSim::BaseEntity& tower, bool isBuilt)
{
    Wear(OwnerLook::Of(tower.Owner(), *_services));
    // A tower in construction stands behind the scaffolding, which may be there already from the
    // order.
    if (!isBuilt)
        return ShowScaffolding();
    RemoveScaffolding();
    // The tower brings a touch box of its own, so the slot stays deaf beneath it.
    Listen(false);
}

void ArenaTowerSlot::ShowScaffolding()
{
    Listen(false);
    // Already there when the ordered tower attaches itself; without this the scaffolding would
    // appear a second time.
    if (_scaffolding->IsSwitchedOn())
        return;
    _scaffolding->SetActive(true);
    auto& rig = *_scaffolding->GetBelow<BuildingRig>();
    rig.Configure(_pictures->Sites.TryGet("scaffolding"), nullptr, ScaffoldingHeight);
    rig.Play(Motions::Appear);
}

void ArenaTowerSlot::RemoveScaffolding()
{
    _scaffolding->SetActive(false);
}

void ArenaTowerSlot::CapturedBy(const QvSim::SimTeam* team)
{
    ShowOwner(team);
    Object().Get<ArenaCapturable>()->Captured(team);
}

void ArenaTowerSlot::AttachTower(ArenaUnitTower& tower)
{
    AttachedUnitTower = tower;
    // Clearing the other handle keeps the rule that at most one kind of tower is attached.
    AttachedDefenseTower = nullptr;
    ShowTower(tower.Tower(), tower.Tower().ConstructionOperation.IsComplete);
}

void ArenaTowerSlot::AttachTower(ArenaDefenseTower& tower)
{
    AttachedDefenseTower = tower;
    AttachedUnitTower = nullptr;
    ShowTower(tower.Tower(), tower.Tower().ConstructionOperation.IsComplete);
}

void ArenaTowerSlot::RemoveTower(const Component& tower)
{
    // A tower that no longer holds the slot changes nothing, so a late farewell cannot clear the
    // one that took its place.
    if (AttachedUnitTower.Get() != &tower && AttachedDefenseTower.Get() != &tower)
        return;
    AttachedUnitTower = nullptr;
    AttachedDefenseTower = nullptr;
    RemoveScaffolding();
    Listen(true);
    // ShowTower had put on the look of the tower's owner; now the slot's own team shows again.
    ShowOwner(_slot->Owner().TryGetTeamOwner());
}
