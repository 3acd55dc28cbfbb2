#include "hud/reminders/Practice.h"

#include "hud/reminders/Lessons.h"
#include "profile/TooltipPersistenceManager.h"
#include "sim/commands/CommandText.h"

#include <algorithm>

using QvSim::CommandName, QvSim::SimCommand;

namespace
{
constexpr int TimesToPractise = 2;

template <class... Orders>
std::vector<SimCommand> OneOfEachKind(const std::variant<Orders...>*)
{
    return {SimCommand(Orders())...};
}
} // namespace

void Practice::Recall(TooltipPersistenceManager& memory)
{
    _memory = &memory;
    for (const SimCommand& order : OneOfEachKind(static_cast<const SimCommand*>(nullptr)))
        if (!memory.ShouldShowTooltip(std::string(CommandName(order))))
            _practised.push_back(order);
}

void Practice::Note(const SimCommand& order)
{
    if (++_times[CommandName(order)] != TimesToPractise)
        return;
    _practised.push_back(order);
    if (_memory)
        _memory->SetNoShow(std::string(CommandName(order)));
}

bool Practice::Covers(const Lesson& lesson) const
{
    return !lesson.IsKnown && std::ranges::any_of(_practised, lesson.IsFollowed);
}
