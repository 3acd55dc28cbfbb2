/*
 * Turns a worker's design record into the numbers for one level. Health alone is worked out from
 * the level; the other numbers are taken as they stand.
 */
#include "sim/kinds/WorkerAgentDI.h"

#include "data/DataInterp.h"
#include "data/Record.h"

namespace QvSim
{

WorkerAgentDI::WorkerAgentDI(const Data::WorkerAgentData& data, int level)
    : ResId(Data::Text(data.ResId())),
      Level(level),
      WorkerSpawnCost(data.SpawnCost()),
      TrainTime(data.TrainTime()),
      TrainAmount(data.TrainAmount()),
      MaxTrained(data.MaxTrained()),
      Health(Data::DataInterp::LinearInt(level, 1, data.SHealth())),
      MoveSpeed(data.Speed()),
      GatherSpeed(data.GatherSpeed()),
      GatherAmount(data.GatherAmount())
{
}

} // namespace QvSim
