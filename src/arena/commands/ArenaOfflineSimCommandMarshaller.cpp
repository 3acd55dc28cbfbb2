#include "arena/commands/ArenaOfflineSimCommandMarshaller.h"

#include "arena/commands/IArenaSimClient.h"
#include "arena/commands/PendingSimCommandQueue.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/container/Container.h"

void ArenaOfflineSimCommandMarshaller::Inject(Container& services)
{
    auto& clock = services.Get<IArenaSimClient>();
    auto& queue = services.Get<PendingSimCommandQueue>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([&clock, &queue](const UnscheduledLocalCommand& order) {
            const std::int64_t frame = clock.CurrentFrame().Value();
            queue.AddPendingCommand(order.Command, frame + 1, frame);
        })
        .AddTo(_disposer);
}
