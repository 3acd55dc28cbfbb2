#include "arena/input/ArenaInputHandler.h"

#include "arena/battle/FixUtil.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/input/DragSign.h"
#include "arena/input/DropTargetManager.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"
#include "engine/math/Scalar.h"
#include "engine/sound/SoundEffectsManager.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/maps/MapData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/camera/CameraDirectionService.h"
#include "stage/crowd/Crowd.h"
#include "stage/input/GroundMark.h"
#include "stage/input/GroundPoint.h"

using namespace QvSim;

namespace
{
constexpr int UsualPlacementRadius = 3;
constexpr float EdgeShare = 0.08f; // of the screen, on each side
constexpr float EdgeSeconds = 0.3f;
constexpr float PanSpeed = 0.2f; // at the very edge: of the camera's distance in a second

// How far a place of the screen, from 0 to 1, is into the lower (−1) or upper (1) edge.
float PushAt(float place)
{
    return InverseLerp(1 - EdgeShare, 1.0f, place) - InverseLerp(EdgeShare, 0.0f, place);
}

// As on the ability's button.
Color ColorOf(GorvaldAbilitySlotFlags slot)
{
    switch (slot) {
    case GorvaldAbilitySlotFlags::Offensive:
        return Color::Hex(0xff7a55);
    case GorvaldAbilitySlotFlags::Recovery:
        return Color::Hex(0x6fe0ae);
    case GorvaldAbilitySlotFlags::Support:
        return Color::Hex(0xffc94d);
    default:
        return Color::Hex(0x7db2ff);
    }
}
} // namespace

void ArenaInputHandler::Inject(Container& services)
{
    _assets = &services.Get<Assets>();
    _sounds = &services.Get<SoundEffectsManager>();
    _clock = &services.Get<Clock>();
    _screen = &services.Get<Screen>();
    _camera = &services.Get<Camera>();
    _view = &services.Get<ArenaCameraViewController>();
    _world = &services.Get<SimWorld>();
    _teams = &services.Get<ArenaTeamManager>();
    _commands = &services.Get<ArenaCommandInterface>();
    _spawnTargets = &services.Get<ArenaSlugSpawnTargetManager>();
    _moveTargets = &services.Get<ArenaGorvaldMoveTargetManager>();
    _buildTargets = &services.Get<ArenaTowerBuildTargetManager>();
    _crowd = &services.Get<Crowd>();
}

void ArenaInputHandler::Start()
{
    _allowedCastRadius = &GroundMark::AddTo(Object(), "Pictures/marks/cast_range");
    _abilityCursor = &GroundMark::AddTo(Object(), "Pictures/marks/aim", WorldLayer::Above);
    _blockedCursor = &GroundMark::AddTo(Object(), "Pictures/marks/aim_blocked", WorldLayer::Above);
    _sign = &DragSign::AddTo(GetScene());
}

// The camera may move below a finger that rests.
void ArenaInputHandler::Update()
{
    PanAtEdge();
    if (_abilityFinger)
        ShowAbility();
}

const DropTargetManager* ArenaInputHandler::TryGetDraggedTargets() const
{
    for (const DropTargetManager* targets :
         std::initializer_list<DropTargetManager*>{_spawnTargets, _moveTargets, _buildTargets})
        if (targets->Finger())
            return targets;
    return nullptr;
}

// An order that is held at the edge of the screen takes the camera along. Passing by doesn't count, nor does an order
// that has arrived at a target, or comes from a button there and has yet to leave the edge.
void ArenaInputHandler::PanAtEdge()
{
    const DropTargetManager* targets = TryGetDraggedTargets();
    if (!_abilityFinger && !targets) {
        if (std::exchange(_tookCameraAlong, false))
            _view->ReturnToField();
        return _secondsAtEdge.reset();
    }
    const Vector2 finger = _abilityFinger ? *_abilityFinger : *targets->Finger(), size = _screen->Size();
    Vector3 push{PushAt(finger.X / size.X), 0, PushAt(finger.Y / size.Y)};
    if (!_abilityFinger && targets->IsOverTarget())
        push = {};
    const float seconds = _clock->UnscaledFrameTime();
    if (push == Vector3())
        _secondsAtEdge = 0;
    else if (_secondsAtEdge)
        *_secondsAtEdge += seconds;
    if (_secondsAtEdge <= EdgeSeconds)
        return;
    _tookCameraAlong = true;
    _view->TranslateBy(CameraDirectionService::TransformOffsetToCameraDirectionxZ(push) *
                       (PanSpeed * _view->CameraController().CurrentZoomDist() * seconds));
}

void ArenaInputHandler::Play(std::string_view sound) const
{
    const SoundEffectData effect{.AudioClip = _assets->Get<AudioClip>(sound), .SpatialBlend = 0};
    _sounds->PlayOneShot(effect, {}, true);
}

// --- Gorvald abilities

void ArenaInputHandler::PickedUpGorvaldAbility(const ISimGorvaldAbilityInstanceData& ability, Vector2 screen)
{
    HideAbility(); // of another thumb
    _ability = &ability;
    _abilityCursor->Art().Tint = ColorOf(ability.SlotFlags);
    if (ability.Placement == PlacementStyle::Ground)
        Play("Sounds/drag_start");
    DraggedGorvaldAbility(ability, screen);
}

void ArenaInputHandler::DraggedGorvaldAbility(const ISimGorvaldAbilityInstanceData& ability, Vector2 screen)
{
    if (_ability != &ability)
        return;
    _abilityFinger = screen;
    ShowAbility();
}

void ArenaInputHandler::ShowAbility()
{
    _crowd->StaysClose = true; // an area takes whom it really covers
    const Vector3 ground = GroundPoint(*_camera, *_abilityFinger);
    const char* whyNot = WhyNotCastAt(*_abilityFinger, *_ability);
    const bool isAllowed = !whyNot;
    if (_ability->Placement == PlacementStyle::Ground) {
        const float diameter = 2 * _ability->PlacementRadius.value_or(UsualPlacementRadius).ToFloat();
        (isAllowed ? _abilityCursor : _blockedCursor)->Show(ground, diameter);
        (isAllowed ? _blockedCursor : _abilityCursor)->Hide();
    }
    _sign->Show(*_abilityFinger, isAllowed ? "Cast" : whyNot, isAllowed);
    const ArenaPlayer* local = _teams->LocalPlayer.Value();
    const Gorvald* gorvald = local ? _world->Querier->Bases.TryGetGorvald(local->PlayerNumber()) : nullptr;
    if (_ability->ConfinedToAllowedCastZones && gorvald)
        _allowedCastRadius->Show(FixUtil::ToVec3(gorvald->Position), 2 * _ability->AttackRange.ToFloat());
    else
        _allowedCastRadius->Hide();
}

void ArenaInputHandler::HideAbility()
{
    _abilityFinger.reset();
    _crowd->StaysClose = false;
    _abilityCursor->Hide();
    _blockedCursor->Hide();
    _allowedCastRadius->Hide();
    _sign->Hide();
}

// Without its Gorvald nobody casts, and nothing is wasted on the ground beside the map.
const char* ArenaInputHandler::WhyNotCastAt(Vector2 screen, const ISimGorvaldAbilityInstanceData& ability) const
{
    const ArenaPlayer* local = _teams->LocalPlayer.Value();
    const BaseQuerier& bases = _world->Querier->Bases;
    const FixedVector2 place = FixUtil::FromVec3(GroundPoint(*_camera, screen));
    if (!local || !bases.TryGetGorvald(local->PlayerNumber()))
        return "Your Gorvald has fallen";
    if (ability.ConfinedToAllowedCastZones &&
        !bases.IsPositionInAllowedCastZone(place, local->Player, ability.AttackRange))
        return "Too far from your Gorvald";
    if (ability.Placement == PlacementStyle::Ground && _world->Map.Clamp(place) != place)
        return "Only on the field";
    return nullptr;
}

void ArenaInputHandler::StowedGorvaldAbility(const ISimGorvaldAbilityInstanceData& ability)
{
    if (_ability == &ability)
        HideAbility();
}

void ArenaInputHandler::CanceledGorvaldAbility(const ISimGorvaldAbilityInstanceData& ability)
{
    StowedGorvaldAbility(ability);
    if (_ability == &ability)
        _ability = nullptr;
}

bool ArenaInputHandler::PlacedGorvaldAbilityInWorld(const ISimGorvaldAbilityInstanceData& ability)
{
    bool isCast = false;
    if (_ability == &ability && _abilityFinger) {
        Play("Sounds/place");
        isCast = !WhyNotCastAt(*_abilityFinger, ability) &&
                 _commands->UseGorvaldAbility(ability.ResourceId, GroundPoint(*_camera, *_abilityFinger));
    }
    CanceledGorvaldAbility(ability);
    return isCast;
}

// --- Slugs, towers and the Gorvald itself

void ArenaInputHandler::PickedUpSpawnSlugButton(Vector2 screen)
{
    Play("Sounds/drag_start");
    _spawnTargets->UpdateDrag(screen);
}

bool ArenaInputHandler::DroppedSpawnSlugButton(Vector2 screen, const ISimSlugInstanceData* slug)
{
    Play("Sounds/drag_stop");
    const std::string slugId = slug ? slug->ResourceId : "";
    const std::optional<EntityRef> target = _spawnTargets->ReleaseDrag(screen);
    if (const Nexus* nexus = target ? _world->Get<Nexus>(*target) : nullptr)
        return _commands->SendTrainedSlugsToAttack(*nexus, slugId);
    if (target)
        return _commands->SpawnTrainedSlugs(*target, slugId);
    const Vector3 place = _spawnTargets->PlaceMeant(screen);
    return _spawnTargets->TakesDropsAt(place) && _commands->SpawnTrainedSlugs(place, slugId);
}

void ArenaInputHandler::PickedUpDefenceTowerButton(Vector2 screen, const ISimBuildingInstanceData& tower)
{
    Play("Sounds/drag_start");
    _buildTargets->SetReach(tower.Abilities.empty() ? 0 : tower.Abilities.front().Range.ToFloat());
    _buildTargets->UpdateDrag(screen);
}

bool ArenaInputHandler::DroppedDefenceTowerButton(Vector2 screen, const ISimBuildingInstanceData& tower)
{
    const std::optional<EntityRef> target = _buildTargets->ReleaseDrag(screen);
    const TowerSlot* slot = target ? _world->Get<TowerSlot>(*target) : nullptr;
    if (!slot || !_commands->BuildDefenseTower(*slot, tower.ResourceId))
        return false;
    Play("Sounds/place");
    return true;
}

void ArenaInputHandler::PickedUpGorvaldMoveButton(Vector2 screen)
{
    Log::Detail("We dragging boys");
    _moveTargets->UpdateDrag(screen);
}

bool ArenaInputHandler::DroppedGorvaldMoveButton(Vector2 screen, const Gorvald& gorvald)
{
    const std::optional<EntityRef> target = _moveTargets->ReleaseDrag(screen);
    if (!target)
        return false;
    const TowerSlot* slot = _world->Get<TowerSlot>(*target);
    return slot ? _commands->MoveGorvald(*slot, gorvald) : _commands->MoveGorvaldToNexus(gorvald);
}
