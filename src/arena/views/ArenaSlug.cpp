#include "arena/views/ArenaSlug.h"

#include "arena/camera/Nearness.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaTransformInterpolator.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/ArenaUnitStatusEffects.h"
#include "arena/views/IArenaAlerts.h"
#include "arena/views/OwnerLook.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/UnitAgent.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "stage/crowd/CrowdMember.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/rigs/ArenaSlugRig.h"

namespace
{
constexpr float SlugHeight = 1.05f;
constexpr int HealthOfNotch = 10;
} // namespace

Template ArenaSlugTemplate()
{
    return {"Slug", [](SceneObject& object) {
                object.Add<ArenaSlug>();
                object.Add<ArenaTransformInterpolator>();
                object.Add<CrowdMember>().SetEnabled(false); // until it is somebody
                SceneObject& above = object.AddChild("Above");
                auto& health = above.Add<ArenaUnitHealthBar>();
                health.NotchPoints = HealthOfNotch;
                health.Width = 0.8f;
                health.Height = 0.15f;
                health.IsQuiet = true;
                above.Add<ArenaUnitStatusEffects>();
            }};
}

void ArenaSlug::Inject(Container& services)
{
    _services = &services;
    _steps = &services.Get<Observable<ArenaDeltaTime>>();
    _teams = &services.Get<ArenaTeamManager>();
    _alerts = services.Find<IArenaAlerts>();
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
    _nearness = &services.Get<Nearness>();
    _crowd = Object().Get<CrowdMember>();
    _movement = Object().Get<ArenaTransformInterpolator>();
    _healthBar = Object().GetBelow<ArenaUnitHealthBar>(true);
    _statusEffects = Object().GetBelow<ArenaUnitStatusEffects>(true);
}

void ArenaSlug::DoConfigure(const ConfigRequest<ArenaSlugConfig>& request, const Lifecycle<ArenaSlug>&)
{
    const ArenaSlugConfig* config = request.TryGetConfigData();
    if (!config)
        return;
    _unit = config->Unit;
    const OwnerLook look = OwnerLook::Of(_unit->Owner(), *_services);
    const float scale = _unit->Data->SizeScale.ToFloat();
    _currentRig = _services->Get<Factory<ArenaSlugRig, ArenaSlugRigConfig>>().Create(
        {_unit->Data->ResourceId, *_steps, look.Colors, look.Team});
    _currentRig->Object().SetParent(&Object());
    _currentRig->Object().SetLocalScale({scale, scale, scale});
    _crowd->Join(*look.Colors, *look.Team, scale, *_currentRig->Object().Get<SpriteRenderer>());
    _healthBar->Object().SetLocalPosition({0, SlugHeight * scale + 0.1f, 0});
    _healthBar->Configure(
        {.Body = &_unit->Body, .Colors = look.Colors, .Level = _unit->Data->SLevel, .Rank = _unit->Rank});
    _statusEffects->Configure(*_unit);
    _movement->Follow(*_unit);
    _crowd->Place = _currentPos = _movement->Place();
    _currentRig->InitialFaceDirection(Normalized(config->InitialDirection - _currentPos));
}

bool ArenaSlug::IsLocal() const
{
    return _teams->IsLocalPlayer(_unit->Owner().TryGetPlayerOwner());
}

void ArenaSlug::Update()
{
    if (!_unit || !_unit->Body.IsAlive())
        return UpdateDeath();
    const Vector3 position = _movement->Place(), way = position - _currentPos;
    const float length = Magnitude(way), seconds = _clock->FrameTime();
    if (length > 0 && seconds > 0)
        _currentRig->SetMovement(Normalized(way), length / seconds);
    else
        _currentRig->SetMovement(_currentRig->DirectionNormalized(), 0);
    _crowd->Place = _currentPos = position;
    _movement->SetOffset(_crowd->Aside());
}

// The battle keeps the dead for longer than there is something to see.
void ArenaSlug::UpdateDeath()
{
    if (_currentRig->IsDying())
        return;
    if (_unit)
        Object().SetActive(false);
    else
        FinishRig();
}

void ArenaSlug::PlaySpawnSpecialEffects()
{
    _currentRig->PlayAnimSpawn();
    _bursts->Play(Burst::Dust, Object().Position());
}

void ArenaSlug::UseAbility(const QvSim::SlugAbility&, std::optional<Vector3> target)
{
    _healthBar->NoteFight();
    const Vector3 direction = target ? Normalized(*target - _currentPos) : Vector3();
    _currentRig->PlayAnimUseAbility(direction == Vector3() ? _currentRig->DirectionNormalized() : direction);
}

void ArenaSlug::TakeDamage(const QvSim::Damage& damage, const Color* power)
{
    _healthBar->Refresh();
    if (!damage.IsHealing())
        _healthBar->NoteFight();
    if (power || damage.IsHealing() || _nearness->IsNear()) // else each blow of a crowd would flash
        _currentRig->PlayAnimTakeDamage(damage, power ? *power : Colors::White);
    if (_alerts && !damage.IsHealing() && IsLocal())
        _alerts->TryRaiseAlert(ArenaAlertType::LocalSlugsInCombat, Object().Position());
}

void ArenaSlug::AddStatusEffect(const QvSim::StatusEffectDI&)
{
    _statusEffects->Refresh();
}

void ArenaSlug::RemoveStatusEffect(const QvSim::StatusEffectDI&)
{
    _statusEffects->Refresh();
}

void ArenaSlug::PlayDeathSpecialEffects()
{
    _currentRig->PlayAnimDeath();
    _bursts->Play(Burst::Smoke, Object().Position() + Vector3{0, 0.3f, 0}, Colors::White,
                  _unit->Data->SizeScale.ToFloat());
    _crowd->SetEnabled(false);
    _healthBar->HideOnDeath();
    _statusEffects->HideOnDeath();
}

void ArenaSlug::Cheer()
{
    if (_unit && _unit->Body.IsAlive())
        _currentRig->PlayAnimVictory();
}

// The entity is used again from now on, maybe for an enemy.
void ArenaSlug::Finish()
{
    _unit = nullptr;
    _movement->Finish();
    _statusEffects->HideOnDeath();
    _healthBar->HideOnDeath();
    if (!_currentRig->IsDying())
        FinishRig();
}

void ArenaSlug::FinishRig()
{
    _currentRig->Finish();
    _currentRig = nullptr;
    FinishCurrentLifecycleInternal();
}
