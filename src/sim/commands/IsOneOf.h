/*
 * Tells whether an order holds one of the listed kinds; an empty list gives false.
 */
#pragma once
#include "sim/commands/SimCommands.h"

namespace QvSim
{

template <class... Orders>
bool IsOneOf(const SimCommand& order)
{
    return (std::holds_alternative<Orders>(order) || ...);
}

} // namespace QvSim
