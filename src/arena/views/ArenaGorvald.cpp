/*
 * Shows a Gorvald through a rig that is made anew for each appearance and let go when it vanishes.
 * DoConfigure takes the entity and calls AppearAt. A move goes through Disappear and leaves its
 * target in _nextPlace, and Update calls AppearAt there once the old rig has played out. While
 * _currentRig is empty the view is between two places or on its way out, so the reactions to
 * events test it before use. StartDespawn plays the exit, and Finish clears the state for the
 * pool.
 */
#include "arena/views/ArenaGorvald.h"

#include "arena/battle/ArenaObjectManager.h"
#include "arena/battle/FixUtil.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaGorvaldArea.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/OwnerLook.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/Gorvald.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/players/SimTeam.h"
#include "stage/crowd/CrowdMember.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/ArenaGorvaldRig.h"

using QvSim::GorvaldDespawnConfig;
using QvSim::TeamNumber;

Template ArenaGorvaldTemplate()
{
    return {"Gorvald", [](SceneObject& object) {
                object.Add<ArenaGorvald>();
                object.Add<CrowdObstacle>(Vector2{1.25f, 1.6f}, 0.3f);
                TouchArea& touch = AddTouchBox(object, 1.3f, 1.6f);
                touch.TakesPointers = false;
                touch.Layer = ArenaGorvald::TouchLayer;
                SceneObject& below = object.AddChild("Below");
                below.SetLocalPosition({0, -0.5f, 0}); // right at the feet, on the screen
                auto& health = below.Add<ArenaUnitHealthBar>();
                health.Width = 1.5f;
                health.Height = 0.18f;
                health.NotchPoints = 20;
            }};
}

void ArenaGorvald::Inject(Container& services)
{
    _services = &services;
    _steps = &services.Get<Observable<ArenaDeltaTime>>();
    _views = &services.Get<ArenaObjectManager>();
    _teams = &services.Get<ArenaTeamManager>();
    _feedback = &services.Get<ArenaFeedback>();
    _healthBar = Object().GetBelow<ArenaUnitHealthBar>(true);
}

void ArenaGorvald::DoConfigure(const ConfigRequest<ArenaGorvaldConfig>& request, const Lifecycle<ArenaGorvald>&)
{
    const ArenaGorvaldConfig* config = request.TryGetConfigData();
    if (!config)
        return;
    _gorvald = config->Gorvald;
    _nextPlace.reset();
    const OwnerLook look = OwnerLook::Of(_gorvald->Owner(), *_services);
    _healthBar->Configure(
        {.Body = &_gorvald->Body, .Colors = look.Colors, .Level = _gorvald->Data().Level, .AlwaysVisible = true});
    AppearAt(FixUtil::ToVec3(_gorvald->CurrentGorvaldAreaPosition));
}

void ArenaGorvald::AppearAt(const Vector3& place)
{
    // Placed first, because FaceEnemyNexus below measures its direction from here.
    Object().SetPosition(ArenaGorvaldArea::StandingPlace(place, *_views));
    Object().Get<CrowdObstacle>()->SetEnabled(true);
    _healthBar->Refresh();
    const OwnerLook look = OwnerLook::Of(_gorvald->Owner(), *_services);
    _currentRig = _services->Get<Factory<ArenaGorvaldRig, ArenaGorvaldRigConfig>>().Create(
        {_gorvald->ResId(), *_steps, look.Colors, look.Team});
    _currentRig->Object().SetParent(&Object());
    _currentRig->Object().Get<SpriteRenderer>()->HasRim = true; // as slugs
    _currentRig->DoAppear();
    // The flag takes the entity's own position, which may differ from the standing place in front
    // of a nexus.
    _currentRig->SetFlagPosition(FixUtil::ToVec3(_gorvald->Position));
    FaceEnemyNexus();
}

// The rig plays to its end where it stands, whatever becomes of this view.
void ArenaGorvald::Disappear(bool isDestroyed)
{
    Object().Get<CrowdObstacle>()->SetEnabled(false);
    _healthBar->HideOnDeath();
    // Already vanishing, as when it despawns in the middle of a move: the running _disappearance
    // is kept.
    if (!_currentRig)
        return;
    // Detached so that it does not follow when AppearAt moves this object to the next place.
    _currentRig->Object().SetParent(nullptr, SceneObject::Keep::WorldPlacement);
    _disappearance = _currentRig->DisappearThenFinish(isDestroyed ? ArenaGorvaldRig::DisappearType::Destroyed
                                                                  : ArenaGorvaldRig::DisappearType::BeginningTeleport);
    _currentRig = nullptr;
}

void ArenaGorvald::FaceEnemyNexus()
{
    const QvSim::SimTeam* team = _gorvald->Owner().TryGetTeamOwner();
    // Without a team, the HomeTeam counts as the enemy, as it does for the AwayTeam.
    const TeamNumber enemy =
        team && team->TeamNumber == TeamNumber::HomeTeam ? TeamNumber::AwayTeam : TeamNumber::HomeTeam;
    if (const ArenaNexus* nexus = _views->TryGetNexusForTeam(enemy))
        _currentRig->SetDirection(Normalized(nexus->Object().Position() - Object().Position()));
}

void ArenaGorvald::MoveToPosition(FixedVector2 areaPosition)
{
    // A second move before it has reappeared just replaces the place, since Disappear then finds
    // no rig.
    _nextPlace = FixUtil::ToVec3(areaPosition);
    Disappear(false);
}

void ArenaGorvald::Update()
{
    // Emptied as it is read, so that one move leads to one appearance.
    if (_nextPlace && _disappearance.HasEnded())
        AppearAt(*std::exchange(_nextPlace, std::nullopt));
}

bool ArenaGorvald::IsLocal() const
{
    return _gorvald && _teams->IsLocalPlayer(_gorvald->Owner().TryGetPlayerOwner());
}

void ArenaGorvald::OnUsedAbility()
{
    if (_currentRig)
        _currentRig->PlayAnimUseAbility();
}

void ArenaGorvald::OnHealthChanged(const QvSim::Damage& damage)
{
    _feedback->Shake(Object().Position(), 0.2f);
    if (_currentRig) // what vanishes shows no bar
        _healthBar->Refresh();
    // Healing still refreshes the bar and shakes a little, but plays no damage animation and
    // raises no alert.
    if (damage.IsHealing())
        return;
    if (_currentRig)
        _currentRig->PlayAnimTakeDamage();
    if (IsLocal())
        _feedback->Alert(ArenaAlertType::GorvaldUnderAttack, Object().Position());
}

void ArenaGorvald::StartDespawn(GorvaldDespawnConfig::Style disappearStyle)
{
    _feedback->Shake(Object().Position(), 1.2f);
    // Drops a pending move, or Update would bring it back after the exit.
    _nextPlace.reset();
    Disappear(disappearStyle == GorvaldDespawnConfig::Style::DestroyedInBattle);
}

void ArenaGorvald::Finish()
{
    // A rig still held is finished here without playing its exit; one let go by Disappear is left
    // to play out.
    if (_currentRig)
        _currentRig->Finish();
    _currentRig = nullptr;
    _nextPlace.reset();
    _gorvald = nullptr;
    // Last, when the rig, the pending place and the entity of this use have been cleared.
    FinishCurrentLifecycleInternal();
}
