#include "sim/entities/EffectDispenser.h"

#include "sim/kinds/AreaEffectDispenserDI.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

namespace QvSim
{

void EffectDispenser::ConfigureArea(const AreaEffectDispenserDI& data, QvSim::TeamNumber team, FixedVector2 position,
                                    int damageInputValue)
{
    DispenserData = &data;
    TeamNumber = team;
    Position = position;
    DamageInputValue = damageInputValue;
    _duration = SingleTimer(data.DurationSeconds);
}

void EffectDispenser::Update(Fixed deltaSeconds)
{
    if (IsActive() && _duration.Tick(deltaSeconds))
        Notify(&IDispenserListener::Expired, *this);
    ServeArea();
}

Fixed EffectDispenser::Radius() const
{
    return DispenserData->Radius;
}

bool EffectDispenser::HasLingerTimer() const
{
    return DispenserData->EffectLingerSeconds > 0;
}

void EffectDispenser::ServeArea()
{
    if ((DispenserData->Subjects & SubjectFilterFlags::Agents) == SubjectFilterFlags{})
        return;
    const Circle area(Position, Radius());
    const auto faction = FactionSpecifier::FromTeam(TeamNumber, DispenserData->Factions);
    for (UnitAgent& slug : _world.Querier->Units.GetAllUnitsWithin(area, faction)) {
        if (StatusEffect* effect = slug.StatusEffects.TryGetEffect(Handle())) {
            effect->KeepAlive = true;
            continue;
        }
        StatusEffect* effect = slug.StatusEffects.Add(Handle(), DispenserData->StatusEffect,
                                                      DispenserData->EffectLingerSeconds, DamageInputValue);
        effect->KeepAlive = IsActive();
    }
}

} // namespace QvSim
