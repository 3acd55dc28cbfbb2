#pragma once
#include "data/Damage.h"
#include "sim/entities/BaseEntity.h"
#include "sim/entities/OwnerInfo.h"
#include "sim/kinds/IDataInstance.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"
#include "sim/state/State.h"

#include <concepts>
#include <optional>
#include <ranges>

namespace QvSim
{

// Hands every number and text of a value to the teller, which knows by Enter and Leave whose they are: members by name,
// items by place. Whatever is pointed to is told by its number or id.
template <class Teller, class T>
void TellState(Teller& teller, const T& value);

template <class Teller, class T>
void TellPointed(Teller& teller, const T& pointed)
{
    if constexpr (std::derived_from<T, BaseEntity>)
        TellState(teller, pointed.Ref);
    else if constexpr (std::same_as<T, SimPlayer>)
        TellState(teller, pointed.PlayerNumber);
    else if constexpr (std::same_as<T, SimTeam>)
        TellState(teller, pointed.TeamNumber);
    else if constexpr (std::derived_from<T, IDataInstance>)
        TellState(teller, pointed.ResourceId);
    else // a part of its own that may be missing
        TellState(teller, pointed);
}

template <class Teller, class Kinds> // Damage and DamageMultiplier
void TellDamage(Teller& teller, const Kinds& value)
{
    const auto raw = [](auto part) {
        if constexpr (std::same_as<decltype(part), Fixed>)
            return part.Raw();
        else
            return part;
    };
    teller.Tell(raw(value.Physical), raw(value.Fire));
    teller.Tell(raw(value.Cold), raw(value.Electric));
    teller.Tell(raw(value.Psychic), raw(value.Healing));
}

template <class Teller, class T>
void TellState(Teller& teller, const T& value)
{
    if constexpr (std::same_as<T, Fixed>) {
        teller.Tell(value.Raw());
    } else if constexpr (std::same_as<T, FixedVector2>) {
        teller.Tell(value.X.Raw(), value.Y.Raw());
    } else if constexpr (std::same_as<T, EntityRef>) {
        teller.Tell(value.GlobalId);
    } else if constexpr (std::same_as<T, PlayerNumber> || std::same_as<T, TeamNumber>) {
        teller.Tell(value.Value);
    } else if constexpr (std::same_as<T, OwnerInfo>) {
        if (const SimPlayer* player = value.TryGetPlayerOwner())
            TellState(teller, player);
        else
            TellState(teller, value.TryGetTeamOwner());
    } else if constexpr (std::same_as<T, Damage> || std::same_as<T, DamageMultiplier>) {
        TellDamage(teller, value);
    } else if constexpr (std::is_enum_v<T>) {
        teller.Tell(static_cast<std::underlying_type_t<T>>(value));
    } else if constexpr (std::integral<T>) {
        teller.Tell(value);
    } else if constexpr (std::same_as<T, std::string>) {
        teller.Tell(std::string_view(value));
    } else if constexpr (std::is_pointer_v<T>) {
        if (value)
            TellPointed(teller, *value);
        else
            teller.Tell(0);
    } else if constexpr (requires { value.has_value(); }) {
        teller.Tell(value.has_value());
        if (value)
            TellState(teller, *value);
    } else if constexpr (std::ranges::range<T>) {
        teller.Tell(std::ranges::size(value));
        std::size_t place = 0;
        for (const auto& item : value) {
            teller.Enter(place++);
            TellState(teller, item);
            teller.Leave();
        }
    } else if constexpr (std::derived_from<T, DynamicStatBag> && requires { teller.TellSummary(value); }) {
        teller.TellSummary(value);
    } else {
        T::State::ForEach(value, [&teller](std::string_view name, const auto& member) {
            teller.Enter(name);
            TellState(teller, member);
            teller.Leave();
        });
    }
}

} // namespace QvSim
