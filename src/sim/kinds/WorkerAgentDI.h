/*
 * Holds the numbers of a worker kind at one level, either the defaults below or those read from a
 * design record.
 */
#pragma once
#include "base/Fixed.h"
#include "data/DesignRecords.h"

#include <string>

namespace QvSim
{

// The worker kind of a player.
struct WorkerAgentDI {
    std::string ResId;
    int Level = 1;
    int WorkerSpawnCost = 0;
    Fixed TrainTime;
    int TrainAmount = 1;
    int MaxTrained = 0;
    int Health = 1;
    Fixed MoveSpeed;
    Fixed GatherSpeed;
    int GatherAmount = 0;

    WorkerAgentDI() = default;
    WorkerAgentDI(const Data::WorkerAgentData& data, int level);
};

} // namespace QvSim
