/*
 * Shows a tower on its slot from the moment it drops in until it is destroyed. MakeTemplate puts
 * the parts together and Inject finds them again, so both come before Show, which keeps the
 * tower's data for the later calls to read. From then on Update watches for the landing and fills
 * the progress bar, while the other methods pass building, upgrades and damage on to the rig, the
 * health bar and the shared feedback. StartDestroy comes last, as it gives up the slot and the
 * object itself.
 */
#include "arena/views/ArenaTower.h"

#include "arena/battle/FixUtil.h"
#include "arena/effects/ArenaFeedback.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaTowerSlot.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/IArenaMenus.h"
#include "arena/views/OwnerLook.h"
#include "engine/container/Container.h"
#include "engine/draw/BarRenderer.h"
#include "engine/draw/RingRenderer.h"
#include "sim/entities/BaseEntity.h"
#include "stage/crowd/CrowdMember.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/BuildingRig.h"

namespace
{
constexpr float TowerHeight = 2.3f;
// Added for each rank: at rank 2 a tower is 2.3 * (1 + 0.14), or about 2.62, high.
constexpr float GrowthOfRank = 0.07f; // of its height
constexpr int HealthOfNotch = 20;
constexpr Color Gold = Color::Hex(0xffd34e); // what is built or improved
constexpr float UpgradeWave = 1.8f;
} // namespace

Template ArenaTower::MakeTemplate(std::string name, const std::function<void(SceneObject&)>& addView)
{
    // The function is copied into the template, which may build objects long after the caller's
    // argument is gone.
    return {std::move(name), [addView](SceneObject& object) {
                addView(object);
                RingRenderer::AddShadow(object, 0.9f);
                AddTouchBox(object, 1.4f, 1.5f);
                object.Add<CrowdObstacle>(Vector2{1.25f, 1.15f}, 0.7f);
                SceneObject& above = object.AddChild("Above");
                above.SetLocalPosition({0, TowerHeight + 0.1f, 0});
                auto& health = above.Add<ArenaUnitHealthBar>();
                health.Width = 1.3f;
                health.NotchPoints = HealthOfNotch;
                above.Add<BarRenderer>(1.3f, Gold);
            }};
}

void ArenaTower::Inject(Container& services)
{
    _services = &services;
    _teams = &services.Get<ArenaTeamManager>();
    _menus = services.Find<IArenaMenus>();
    _feedback = &services.Get<ArenaFeedback>();
    _slot = services.Get<ArenaTowerSlot>();
    _rig = Object().GetBelow<BuildingRig>(true);
    _healthBar = Object().GetBelow<ArenaUnitHealthBar>(true);
    _progress = Object().GetBelow<BarRenderer>(true);
}

void ArenaTower::Show(const Shown& shown)
{
    _shown = shown;
    const OwnerLook look = OwnerLook::Of(shown.Entity->Owner(), *_services);
    _rig->Configure(shown.Picture, look.Tint, TowerHeight * (1 + GrowthOfRank * float(shown.Rank)));
    _healthBar->Configure({.Body = shown.Body, .Colors = look.Colors, .Level = shown.Level, .Rank = shown.Rank});
    // The progress bar is there only while something is left to build.
    _progress->SetEnabled(!IsBuilt());
    // A tower that is already complete counts as landed, so it neither drops in nor raises dust in
    // Update.
    _hasLanded = IsBuilt();
    if (_hasLanded)
        return;
    _rig->DropIn();
    // The length is kept at 0.1 seconds or more, so a construction that takes no time still gives
    // the effect a length above zero.
    _rig->StartBuildingEffect(std::max(shown.Construction->TotalSeconds().ToFloat(), 0.1f));
}

bool ArenaTower::IsBuilt() const
{
    return _shown.Construction->IsComplete;
}

bool ArenaTower::IsLocal() const
{
    return _teams->IsLocalPlayer(_shown.Entity->Owner().TryGetPlayerOwner());
}

void ArenaTower::Update()
{
    // The flag lets the dust and the shaking happen once, in the first frame in which the rig is
    // down.
    if (!_hasLanded && _rig->HasLanded()) {
        _hasLanded = true;
        _feedback->Play(Burst::Dust, Object().Position(), Colors::White, 1.6f);
        _feedback->Shake(Object().Position(), 0.3f);
    }
    if (_progress->IsEnabled())
        _progress->Share =
            FixUtil::ShareDone(_shown.Construction->TotalSeconds(), _shown.Construction->SecondsRemaining());
}

void ArenaTower::FinishConstruction()
{
    _progress->SetEnabled(false);
    if (_slot)
        _slot->RemoveScaffolding();
    _rig->FinishBuildingEffect();
    _feedback->Play(Burst::Splinter, Object().Position() + Vector3{0, 0.6f, 0});
    _feedback->Play(Burst::Dust, Object().Position(), Colors::White, 1.6f);
}

void ArenaTower::FinishedUpgrade(int newRank)
{
    _healthBar->SetRank(newRank);
    // The same formula as in Show, so the two must change together.
    _rig->Object().Get<SpriteRenderer>()->Height = TowerHeight * (1 + GrowthOfRank * float(newRank));
    // While it is being built, a new rank changes just the stars and the height; the effects are
    // for a finished tower.
    if (!IsBuilt())
        return;
    _rig->StartUpgradeEffect();
    _feedback->Wave(Object().Position(), UpgradeWave, Gold);
}

void ArenaTower::RefreshHealthBar()
{
    _healthBar->Refresh();
}

void ArenaTower::ShowDamage(const QvSim::Damage& damage, bool raisesAlert)
{
    _feedback->Shake(Object().Position(), 0.2f, 0.4f);
    _healthBar->Refresh();
    // Healing refreshes the bar like a hit, but does not make the tower flash or wobble.
    if (!damage.IsHealing()) {
        _rig->Flash();
        if (IsBuilt())
            _rig->Play(Motions::Wobble);
    }
    if (raisesAlert && IsLocal())
        _feedback->Alert(ArenaAlertType::LocalBaseUnderAttack, Object().Position());
}

void ArenaTower::StartDestroy()
{
    const Vector3 place = Object().Position();
    _feedback->Shake(place, 1.2f);
    _feedback->Play(Burst::Splinter, place + Vector3{0, 1, 0}, Colors::White, 1.4f);
    _feedback->Play(Burst::Smoke, place + Vector3{0, 0.5f, 0}, Colors::White, 2);
    if (_slot)
        _slot->RemoveTower(*this);
    // The slot has been released by now, so whoever listens finds it free, and the object still
    // exists while they are told.
    OnTowerDestroyed.Publish();
    Object().Destroy();
}

void ArenaTower::OnPointerPress(const PointerEvent&)
{
    if (_menus)
        _menus->OpenMenu(Object(), *_shown.Entity);
}
