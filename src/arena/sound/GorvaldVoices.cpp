#include "arena/sound/GorvaldVoices.h"

#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/sound/ArenaSounds.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "sim/commands/IsOneOf.h"
#include "sim/events/VisitEvent.h"

using namespace QvSim;

namespace
{
using Line = GorvaldVoices::Line;

constexpr Line Greets{"greets", 10};
constexpr Line Moves{"moves", 4};
constexpr Line Casts{"casts", 6};
constexpr Line Hurts{"hurts", 12};
constexpr Line Wins{"wins", 0};
constexpr Line Loses{"loses", 0};

constexpr double SecondsBeforeGreeting = 3.3; // a scene is silent at first
} // namespace

void GorvaldVoices::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _teams = &services.Get<ArenaTeamManager>();
    _sounds = Object().Get<ArenaSounds>();
    services.Get<Observable<const SimEvent*>>()
        .Subscribe([this](const SimEvent* event) { OnEvent(*event); })
        .AddTo(*this);
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this](const UnscheduledLocalCommand& order) { OnOrder(order); })
        .AddTo(*this);
    services.Get<IReadOnlyArenaObservables>()
        .GameOverOutcome()
        .Subscribe([this](const GameOverOutcome& outcome) { SayOurs(outcome.LocalPlayerVictorious() ? Wins : Loses); })
        .AddTo(*this);
}

void GorvaldVoices::Update()
{
    if (_hasGreeted || _clock->SceneTime() < SecondsBeforeGreeting)
        return;
    _hasGreeted = true;
    SayOurs(Greets);
}

void GorvaldVoices::Say(std::string_view gorvald, const Line& line, const Vector3& place, float spatialBlend)
{
    const std::string address = "Voices/" + std::string(gorvald) + "_" + std::string(line.Name);
    _sounds->Play({address, line.SecondsBetween, 0.04f, spatialBlend}, place);
}

void GorvaldVoices::SayOurs(const Line& line)
{
    const ArenaPlayer* player = _teams->LocalPlayer.Value();
    if (player && player->Player.Loadout.Gorvald)
        Say(player->Player.Loadout.Gorvald->ResourceId, line, {}, 0);
}

void GorvaldVoices::OnEvent(const SimEvent& happened)
{
    const auto say = [this](const Line& line, const GorvaldEvent& event) {
        Say(event.Gorvald->ResId(), line, FixUtil::ToVec3(event.Gorvald->Position));
    };
    VisitEvent(
        happened,
        [&](const GorvaldRespawnedEvent& event) {
            if (_teams->IsLocalPlayer(event.Gorvald->Owner().TryGetPlayerOwner()))
                say(Greets, event);
        },
        [&](const GorvaldAbilityUsedEvent& event) { say(Casts, event); },
        [&](const GorvaldHealthChangedEvent& event) {
            if (event.Amount.TotalDamage() > 0)
                say(Hurts, event);
        },
        [&](const GorvaldDespawnedEvent& event) {
            if (event.DespawnConfig.DisappearStyle == GorvaldDespawnConfig::Style::DestroyedInBattle)
                say(Loses, event);
        },
        [](const SimEvent&) {});
}

void GorvaldVoices::OnOrder(const UnscheduledLocalCommand& order)
{
    const bool isMove = IsOneOf<SimCommand_MoveGorvald, SimCommand_MoveGorvaldToNexus>(order.Command);
    if (isMove && _teams->IsLocalPlayer(order.Player))
        SayOurs(Moves);
}
