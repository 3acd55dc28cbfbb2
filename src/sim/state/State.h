#pragma once
#include "base/Fields.h"

#include <functional>
#include <string_view>

namespace QvSim
{

// What decides how a battle goes on. Each entity, component and player names it once, inside the class:
//
//     using State = StateOf<&Destructible::Health, &Destructible::MaxHealth>;
//     using State = StateAfter<ICapturableEntity, &TowerSlot::SlugTowerRef, …>;   with what a base names
//
// Full hash, dump and the first field that differs are made from these lists (battles/BattleState.h). A member function
// without arguments can stand in them too. Left out is what never changes, what follows from other fields, and what is
// only for eyes.
template <class Base, auto... Members>
struct StateAfter {
    // Calls visit(name, value) for each.
    template <class Object, class Visit>
    static void ForEach(const Object& object, Visit&& visit)
    {
        if constexpr (!std::is_void_v<Base>)
            Base::State::ForEach(static_cast<const Base&>(object), visit);
        (visit(Name<Members>, std::invoke(Members, object)), ...);
    }

private:
    template <auto Member>
    static constexpr std::string_view Name = MemberName<Member>();
};

template <auto... Members>
using StateOf = StateAfter<void, Members...>;

} // namespace QvSim
