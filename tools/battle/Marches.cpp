/*
 * Looks for slugs that don't go where they should, and counts each army or slug at most once per
 * battle for each kind of trouble. Watch tests on every frame whether slugs are on the map; the
 * dearer looks at armies and single slugs come every 50 frames. They collect ids in _now, which
 * EndBattle adds to the totals and empties, so Text knows only battles that have ended.
 * BeginBattle has to clear the remembered places, whose frames belong to the battle before.
 */
#include "Marches.h"

#include "base/Text.h"
#include "sim/entities/UnitGroup.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/maps/MapData.h"
#include "sim/players/SimTeam.h"

#include <algorithm>

using namespace QvSim;

namespace
{
constexpr int FramesBetweenLooks = 50;
constexpr int MinuteOfFrames = 600;
constexpr Fixed WidthOfRoad = 5;

bool IsMarching(const UnitAgent& slug)
{
    return slug.UnitAliveState == UnitAliveState::Alive && slug.Navigation.HasPath();
}

bool IsPosted(const UnitGroup& group)
{
    return group.GroupBehaviour == ScriptedUnitBehaviourType::Guard ||
           group.GroupBehaviour == ScriptedUnitBehaviourType::Idle;
}

// Somewhere the shorter way leads farther from the other than a road is wide.
bool DoWaysPart(const Nav::NavPath& one, const Nav::NavPath& other)
{
    const bool isFirstShorter = one.NumPoints() < other.NumPoints();
    const Nav::NavPath& shorter = isFirstShorter ? one : other;
    const Nav::NavPath& longer = isFirstShorter ? other : one;
    // Every third point will do for a road this wide: of 9 points it tests 0, 3 and 6. Only the
    // way with fewer points is tested, because the other may simply begin farther back.
    for (int i = 0; i < shorter.NumPoints(); i += 3)
        if (!longer.ContainsPosition(shorter.Point(i).Position, WidthOfRoad))
            return true;
    return false;
}
} // namespace

void Marches::Watch(Battle& battle)
{
    const MapData& map = battle.World().Map;
    // Clamp changes only a position outside the map, so any difference means that the slug has
    // left it.
    for (const UnitAgent& slug : battle.World().Managers.Units->ActiveSlugs())
        if (slug.Position != map.Clamp(slug.Position))
            _now.OffMap.insert(slug.Ref.GlobalId);
    if (battle.Frame % FramesBetweenLooks != 0)
        return;
    LookAtArmies(battle.World());
    LookAtSlugs(battle);
}

void Marches::LookAtArmies(SimWorld& world)
{
    for (const UnitGroup& group : world.Managers.Groups->Table.Active()) {
        const std::uint64_t id = group.Ref.GlobalId;
        // An army that has parted once needs no second look, for it counts only once.
        if (group.GroupBehaviour != ScriptedUnitBehaviourType::Normal || _now.Parted.contains(id))
            continue;
        // The teams are 1 and 2, so 3 minus one gives the other.
        const FixedVector2 goal = world.Map.GetNexusPosition(3 - group.Owner().GetTeamOwner().TeamNumber.Value);
        std::vector<const Nav::NavPath*> ways;
        // IsMarching comes first, so that only a way that exists is asked for its end.
        for (const UnitAgent* slug : group.Members())
            if (const Nav::NavPath& way = slug->Navigation.MainPath();
                IsMarching(*slug) && SquaredDistance(way.EndPoint().Position, goal) < WidthOfRoad)
                ways.push_back(&way);
        if (ways.size() < 3)
            continue;
        _now.Armies.insert(id);
        // Every way is compared with the first one only, which keeps the work in step with the
        // size of the group.
        if (std::ranges::any_of(ways, [&](const Nav::NavPath* way) { return DoWaysPart(*ways.front(), *way); }))
            _now.Parted.insert(id);
    }
}

void Marches::LookAtSlugs(Battle& battle)
{
    std::set<std::pair<std::int32_t, std::int32_t>> taken;
    for (const UnitGroup& group : battle.World().Managers.Groups->Table.Active())
        for (const UnitAgent* slug : group.Members()) {
            const std::uint64_t id = slug->Ref.GlobalId;
            if (slug->UnitAliveState != UnitAliveState::Alive)
                continue;
            // Raw coordinates, so only exactly the same point counts. The first slug there goes
            // free: three on one point add two.
            if (!taken.insert({slug->Position.X.Raw(), slug->Position.Y.Raw()}).second)
                _now.OnOnePoint.insert(id);
            Place& place = _slugs.try_emplace(id, Place{slug->Position, battle.Frame}).first->second;
            // The remembered place stays until the slug is more than 1 away from it, so slow steps
            // add up: at 0.3 a look, the fourth makes 1.2 and starts the time anew. Slugs that
            // stand guard, idle or have a target are never stuck, and their time starts again with
            // each look.
            if (IsPosted(group) || slug->EnemyTargetPosition || SquaredDistance(place.Position, slug->Position) > 1)
                place = Place{slug->Position, battle.Frame};
            else if (battle.Frame - place.Since > MinuteOfFrames)
                _now.Stuck.insert(id);
        }
}

void Marches::EndBattle()
{
    _armies += _now.Armies.size();
    _parted += _now.Parted.size();
    _offMap += _now.OffMap.size();
    _onOnePoint += _now.OnOnePoint.size();
    _stuck += _now.Stuck.size();
    _now = {};
}

std::string Marches::Text() const
{
    return Format("{0} of {1} armies part; slugs off the map: {2}, on one point with another: {3}, stuck for a minute: "
                  "{4}",
                  _parted, _armies, _offMap, _onOnePoint, _stuck);
}
