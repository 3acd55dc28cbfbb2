#pragma once
#include "sim/commands/SimCommands.h"

#include <map>
#include <string_view>
#include <vector>

class TooltipPersistenceManager;
struct Lesson;

// What players can do by themselves: who has given an order of some kind twice unasked. The profile remembers it beside
// what was learnt, under the names of the orders.
class Practice
{
public:
    void Recall(TooltipPersistenceManager& memory);
    void Note(const QvSim::SimCommand& order);
    bool Covers(const Lesson& lesson) const;

private:
    TooltipPersistenceManager* _memory = nullptr; // none in tools
    std::map<std::string_view, int> _times;       // in this battle, by kind of order
    std::vector<QvSim::SimCommand> _practised;    // one of each kind
};
