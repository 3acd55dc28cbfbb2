/*
 * Subscribes to the stream of local orders and passes the command of each to the battle, without
 * the player beside it, for as long as _disposer keeps the subscription.
 */
#include "arena/commands/ArenaOfflineSimCommandMarshaller.h"

#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/container/Container.h"
#include "reactive/Subject.h"
#include "sim/battles/Battle.h"

void ArenaOfflineSimCommandMarshaller::Inject(Container& services)
{
    auto& battle = services.Get<QvSim::Battle>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([&battle](const UnscheduledLocalCommand& order) { battle.Order(order.Command); })
        .AddTo(_disposer);
}
