#pragma once
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/DialogueEvents.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/PlayerEvents.h"
#include "sim/events/ProjectileEvents.h"
#include "sim/events/ResourceEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/events/SlugTowerEvents.h"

#include <utility>

namespace QvSim
{

// Calls the one of these functions that fits the event best: one for its kind, else one for its group (SlugEvent), else
// one for any SimEvent. Where there is none for groups, a new kind doesn't compile until it has its own.
template <class... Functions>
void VisitEvent(const SimEvent& event, Functions&&... functions)
{
    struct Visitor : std::remove_cvref_t<Functions>... {
        using std::remove_cvref_t<Functions>::operator()...;
    };
    const Visitor visitor{std::forward<Functions>(functions)...};
    [&]<class... Kinds>(SimEventList<Kinds...>) {
        static_cast<void>(
            ((event.EventType == Kinds::Kind && (visitor(static_cast<const Kinds&>(event)), true)) || ...));
    }(SimEvents());
}

} // namespace QvSim
