/*
 * Shows a nexus from its first wounds to its ruin. Awake passes the owner's colours and the
 * simulated body to the rig, the ring, the roof and the rank display, so Inject must have found
 * them before. TakeDamage compares the quarters of health with those last seen and keeps them in
 * _quarters, from which Update takes the smoke and fire. DoDestroy starts the clock of the fall,
 * and from then on Update plays the blasts and swaps in the ruin.
 */
#include "arena/views/ArenaNexus.h"

#include "arena/effects/ArenaFeedback.h"
#include "arena/sound/ArenaSounds.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaNexusRoof.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/IArenaMenus.h"
#include "arena/views/OwnerLook.h"
#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/Nexus.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/players/SimPlayer.h"
#include "stage/effects/TeamRing.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/BuildingRig.h"
#include "stage/rigs/Motions.h"

namespace
{
constexpr float NexusHeight = 3.4f;
constexpr float GrowthOfRank = 0.03f; // of its height: its ranks float right above
constexpr float RuinHeight = 2.2f;
constexpr float NexusFeet = 0.04f;
constexpr float SecondsBetweenPuffs = 0.15f;
// The fall: blasts all over it, one after the other, and with the last one it breaks.
constexpr int MillisecondsBetweenBlasts = 120;
constexpr int Blasts = 12;
// 1 + 600 / 120 = 6: the sixth blast is due at 5 * 120 = 600 ms, just when MillisecondsToBreak has
// passed. Six more follow, the last at 1320 ms.
constexpr int BreaksAtBlast = 1 + ArenaNexus::MillisecondsToBreak / MillisecondsBetweenBlasts;
} // namespace

Template ArenaNexusTemplate()
{
    return {"Nexus", [](SceneObject& object) {
                object.Add<ArenaNexus>();
                RingRenderer::AddShadow(object, 1.7f);
                object.Add<TeamRing>(3.9f, 0.5f); // large as it is, it must not outshine the slots
                AddTouchBox(object, 2.2f, 1.7f);  // leaves the slots behind it free
                AddBuildingBody(object, NexusFeet).Object().Add<ArenaNexusRoof>();
                SceneObject& above = object.AddChild("Above");
                above.SetLocalPosition({0, NexusHeight, 0});
                auto& ranks = above.Add<ArenaUnitHealthBar>();
                ranks.Width = 1;
                ranks.Height = 0.2f;
                ranks.HasNoBar = true; // its roof is one
            }};
}

void ArenaNexus::Inject(Container& services)
{
    _services = &services;
    _pictures = &services.Get<ArenaAssetLibrary>();
    _teams = &services.Get<ArenaTeamManager>();
    _clock = &services.Get<Clock>();
    _menus = services.Find<IArenaMenus>();
    _sounds = services.Find<ArenaSounds>();
    _feedback = &services.Get<ArenaFeedback>();
    _bursts = &services.Get<ArenaBursts>();
    _nexus = &services.Get<const QvSim::Nexus>();
    _rig = Object().GetBelow<BuildingRig>(true);
    _healthBar = Object().GetBelow<ArenaUnitHealthBar>(true);
}

void ArenaNexus::Awake()
{
    const OwnerLook look = OwnerLook::Of(_nexus->Owner(), *_services);
    const QvSim::SimPlayer* owner = _nexus->Owner().TryGetPlayerOwner();
    _rig->Configure(_pictures->Sites.TryGet("nexus"), look.Tint, NexusHeight);
    Object().Get<TeamRing>()->Show(*look.Colors);
    // Until it has a body to watch, the roof draws nothing.
    _rig->Object().Get<ArenaNexusRoof>()->Watch(_nexus->Body, *look.Colors);
    // The level is that of the owner's Gorvald, or 1 without an owner or a Gorvald.
    _healthBar->Configure({.Body = &_nexus->Body,
                           .Colors = look.Colors,
                           .Level = owner && owner->Loadout.Gorvald ? owner->Loadout.Gorvald->Level : 1});
}

bool ArenaNexus::IsHumanPlayerNexus() const
{
    const ArenaPlayer* local = _teams->LocalPlayer.Value();
    // Compares teams, not players, so a teammate's nexus counts as well. Without a local player it
    // is false.
    return local && _nexus->Owner().TryGetTeamOwner() == local->Player.CurrentTeam;
}

void ArenaNexus::OnPointerPress(const PointerEvent&)
{
    if (_menus)
        _menus->OpenMenu(Object(), *_nexus);
}

int ArenaNexus::QuartersOfHealth() const
{
    // Rounds up, so that a quarter counts until its last point is gone. Of 1000 points, 751 give
    // 4, 750 give 3, 1 gives 1 and 0 gives 0. The divisor is at least 1, against a division by
    // zero.
    return (4 * _nexus->Body.Health + _nexus->Body.MaxHealth - 1) / std::max(_nexus->Body.MaxHealth, 1);
}

void ArenaNexus::TakeDamage(const QvSim::Damage&)
{
    const int quarters = QuartersOfHealth();
    // Losing several quarters in one hit gives a single large burst.
    if (quarters < _quarters) { // seen and felt from afar
        _feedback->Play(Burst::Splinter, Object().Position() + Vector3{0, 2, 0}, Colors::White, 1.8f);
        _feedback->Play(Burst::Smoke, Object().Position() + Vector3{0, 1.5f, 0}, Colors::White, 2);
        _feedback->Shake(Object().Position(), 1.5f);
    }
    // Follows the health upward too, so a quarter that was regained can be lost with a burst
    // again.
    _quarters = quarters;
    _healthBar->Refresh();
    if (!_nexus->Body.IsAlive())
        _rig->StandOut();
    _rig->Play(Motions::Wobble);
    _feedback->Play(Burst::Pebble, Object().Position() + Vector3{0, 1.2f, 0});
    _feedback->Shake(Object().Position(), 0.4f);
    _feedback->Alert(IsHumanPlayerNexus() ? ArenaAlertType::LocalNexusUnderAttack
                                          : ArenaAlertType::EnemyNexusUnderAttack,
                     Object().Position());
}

void ArenaNexus::FinishedUpgrade(int newRank)
{
    _healthBar->SetRank(newRank);
    // Rank 2 gives 3.4 * 1.06 = 3.604. The roof reads this height and scales its arch with it.
    _rig->Object().Get<SpriteRenderer>()->Height = NexusHeight * (1 + GrowthOfRank * float(newRank));
    _rig->Play(Motions::Bounce);
    _feedback->Play(Burst::Star, Object().Position() + Vector3{0, 2, 0}, Colors::White, 1.4f);
}

void ArenaNexus::DoDestroy()
{
    // No longer negative, which turns Update from the wounds to the fall.
    _secondsOfFall = 0;
    _healthBar->HideOnDeath();
    // The arch would otherwise stay over the ruin, which is shown by the same rig.
    _rig->Object().Get<ArenaNexusRoof>()->SetEnabled(false);
    _feedback->Shake(Object().Position(), 4, 1.5f);
    if (_sounds)
        _sounds->NexusFalls(Object().Position());
}

void ArenaNexus::Update()
{
    const float seconds = _clock->FrameTime();
    // After the last blast neither branch runs, and the ruin stays as it is.
    if (_secondsOfFall < 0)
        ShowWounds(seconds);
    else if (_blasts < Blasts)
        ShowFall(seconds);
}

// Half broken it smokes, and with the last quarter it burns.
void ArenaNexus::ShowWounds(float seconds)
{
    _nextPuff -= seconds;
    // The timer runs on while the nexus is healthy, so the first puff comes as soon as half is
    // left.
    if (_quarters > 2 || _nextPuff > 0)
        return;
    // A pause of 0.3 s at two quarters and 0.15 s at one. The max keeps it from becoming 0 when no
    // health is left.
    _nextPuff = SecondsBetweenPuffs * float(std::max(_quarters, 1));
    const Vector3 hole = Object().Position() + Vector3{Random::Range(-0.7f, 0.7f), 2.2f, 0};
    _bursts->Trail(_quarters > 1 ? Burst::Smoke : Burst::Fire, hole, 1.6f);
}

void ArenaNexus::ShowFall(float seconds)
{
    _secondsOfFall += seconds;
    // Catches up after a long frame: if the first one takes 0.3 s, the blasts due at 0, 120 and
    // 240 ms play together.
    while (_blasts < Blasts && _secondsOfFall * 1000 >= float(_blasts * MillisecondsBetweenBlasts)) {
        const Vector3 place = Object().Position() + Vector3{Random::Range(-1.2f, 1.2f), Random::Range(0.3f, 2.4f),
                                                            Random::Range(-1.2f, 1.2f)};
        _feedback->Play(_blasts % 2 ? Burst::Fire : Burst::Splinter, place, Colors::White, 1.8f);
        _feedback->Play(Burst::Smoke, place, Color::Hex(0xe8ddd0), 1.5f);
        _rig->Play(Motions::Wobble);
        // What follows happens once, with the sixth blast. Otherwise the loop goes on to the next
        // blast that is due.
        if (++_blasts != BreaksAtBlast)
            continue;
        // The ruin is lower and wears no tint of an owner.
        _rig->Configure(_pictures->Sites.TryGet("nexus_ruin"), nullptr, RuinHeight);
        _rig->Play(Motions::Land);
        _feedback->Play(Burst::Star, Object().Position() + Vector3{0, 1.5f, 0}, Colors::White, 2);
        _feedback->Play(Burst::Splinter, Object().Position() + Vector3{0, 1, 0}, Colors::White, 2.4f);
    }
}
