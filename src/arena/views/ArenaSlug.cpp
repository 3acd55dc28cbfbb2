#include "arena/views/ArenaSlug.h"

#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaTransformInterpolator.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/ArenaUnitStatusEffects.h"
#include "arena/views/IArenaAlerts.h"
#include "arena/views/OwnerLook.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "sim/entities/UnitAgent.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "stage/effects/ArenaBursts.h"
#include "stage/effects/TeamRing.h"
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
                RingRenderer::AddShadow(object, 0.42f);
                object.Add<TeamRing>(0.95f);
                SceneObject& above = object.AddChild("Above");
                auto& health = above.Add<ArenaUnitHealthBar>(); // small: twenty of them may stand in one place
                health.NotchPoints = HealthOfNotch;
                health.Width = 0.62f;
                health.Height = 0.09f;
                above.Add<ArenaUnitStatusEffects>();
                for (WorldRenderer* shown : above.GetAll<WorldRenderer>())
                    shown->Layer = WorldLayer::Standing; // in a crowd, those in front are read first
            }};
}

void ArenaSlug::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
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
        {_unit->Data->ResourceId, _services->Get<Observable<ArenaDeltaTime>>(), look.Colors});
    _currentRig->Object().SetParent(&Object());
    _currentRig->Object().SetLocalScale({scale, scale, scale});
    Object().Get<TeamRing>()->Show(*look.Colors, scale);
    Object().Get<TeamRing>()->SetEnabled(true);
    _healthBar->Object().SetLocalPosition({0, SlugHeight * scale + 0.1f, 0});
    _healthBar->Configure(
        {.Body = &_unit->Body, .Colors = look.Colors, .Level = _unit->Data->SLevel, .Rank = _unit->Rank});
    _statusEffects->Configure(*_unit);
    _movement->Follow(*_unit);
    _currentPos = Object().Position();
    _currentRig->InitialFaceDirection(Normalized(config->InitialDirection - _currentPos));
}

bool ArenaSlug::IsLocal() const
{
    return _services->Get<ArenaTeamManager>().IsLocalPlayer(_unit->Owner().TryGetPlayerOwner());
}

void ArenaSlug::Update()
{
    if (!_unit || !_unit->Body.IsAlive())
        return UpdateDeath();
    const Vector3 position = Object().Position();
    const Vector3 way = position - _currentPos;
    const float length = Magnitude(way), seconds = _clock->FrameTime();
    if (length > 0 && seconds > 0)
        _currentRig->SetMovement(Normalized(way), length / seconds);
    else
        _currentRig->SetMovement(_currentRig->DirectionNormalized(), 0);
    _currentPos = position;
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
    const Vector3 direction = target ? Normalized(*target - Object().Position()) : Vector3();
    _currentRig->PlayAnimUseAbility(direction == Vector3() ? _currentRig->DirectionNormalized() : direction);
}

void ArenaSlug::TakeDamage(const QvSim::Damage& damage)
{
    _healthBar->Refresh();
    _currentRig->PlayAnimTakeDamage(damage);
    IArenaAlerts* alerts = _services->Find<IArenaAlerts>();
    if (alerts && !damage.IsHealing() && IsLocal())
        alerts->TryRaiseAlert(ArenaAlertType::LocalSlugsInCombat, Object().Position());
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
    Object().Get<TeamRing>()->SetEnabled(false);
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
