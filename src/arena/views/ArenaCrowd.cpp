/*
 * Keeps a list of the places of living slugs, rebuilt whenever a step of the battle is published.
 */
#include "arena/views/ArenaCrowd.h"

#include "arena/battle/FixUtil.h"
#include "engine/container/Container.h"
#include "reactive/Observable.h"
#include "sim/entities/UnitAgent.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"
#include "stage/rigs/ArenaDeltaTime.h"

void ArenaCrowd::Inject(Container& services)
{
    const auto look = [this, world = &services.Get<QvSim::SimWorld>()] {
        // The same vector is refilled, so a span from Places() must not be kept beyond a step.
        _places.clear();
        for (const QvSim::UnitAgent& slug : world->Querier->Units.GetAllUnits())
            if (slug.Body.IsAlive())
                _places.push_back(FixUtil::ToVec3(slug.Position));
    };
    services.Get<Observable<ArenaDeltaTime>>().Subscribe(look).AddTo(_ties);
}
