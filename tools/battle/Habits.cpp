/*
 * Gathers from the events of each frame how long a player does nothing and in what groups its
 * slugs set out. BeginBattle resets only the frame of the last deed; the totals run on over all
 * battles until Text sums them up.
 */
#include "Habits.h"

#include "base/Text.h"
#include "sim/battles/OpponentMatch.h"
#include "sim/entities/UnitGroup.h"
#include "sim/events/SlugEvents.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/SimPlayer.h"

#include <algorithm>

using namespace QvSim;

void Habits::Watch(Battle& battle, int player)
{
    for (const SimEvent* event : battle.World().Events.AllEvents()) {
        if (ActorOf(*event) == player)
            _lastDeed = battle.Frame;
        const auto* departure = event->As<GroupSpawnedEvent>();
        if (!departure)
            continue;
        const UnitGroup& group = *departure->Group;
        if (group.Owner().GetPlayerOwner().PlayerNumber.Value != player)
            continue;
        ++_groups;
        _loners += group.Count() == 1;
        _slugs += group.Count();
        for (const UnitAgent* slug : group.Members())
            ++_kinds[slug->Data->ResourceId];
    }
    // Taken on every frame and not only at a deed, so a pause that lasts until the end of the
    // battle counts too.
    _longestPause = std::max(_longestPause, battle.Frame - _lastDeed);
}

std::string Habits::Text() const
{
    const auto percent = [](int part, int all) { return 100 * part / std::max(all, 1); };
    // A loner is one group and one slug, so it is taken off both sides: 40 slugs in 10 groups, 4
    // of them loners, make 40 % alone and 36 / 6 = 6 together.
    std::string text = Format("idle for {0} s, {1} % go alone, {2} together;", _longestPause / 10,
                              percent(_loners, _groups), (_slugs - _loners) / std::max(_groups - _loners, 1));
    std::vector<std::pair<int, std::string>> kinds;
    for (const auto& [kind, count] : _kinds)
        kinds.emplace_back(percent(count, _slugs), kind);
    std::ranges::sort(kinds, std::ranges::greater());
    for (const auto& [share, kind] : kinds)
        text += Format(" {0} % {1}", share, kind);
    return text;
}
