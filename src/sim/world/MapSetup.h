#pragma once

namespace QvSim
{

class SimWorld;

// Puts on the field what the map says: tower slots, geysers, Gorvald areas and named places. The teams have to be there
// already, the players come after. What only network battles have is held back until a player comes in by network.
// Throws when the map names a team that is not there.
void SpawnMapObjects(SimWorld& world);

} // namespace QvSim
