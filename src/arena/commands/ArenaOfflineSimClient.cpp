/*
 * Plays a battle by adding up real time until a step is full. An order goes straight to the battle
 * and is noted for the frame after the current one, so its frame is known at once. Begin has to
 * provide the play function before the first frame is due.
 */
#include "arena/commands/ArenaOfflineSimClient.h"

#include "arena/commands/UnscheduledLocalCommand.h"
#include "base/Log.h"
#include "engine/container/Container.h"
#include "sim/battles/Battle.h"

#include <algorithm>

void ArenaOfflineSimClient::Inject(Container& services)
{
    auto& battle = services.Get<QvSim::Battle>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([this, &battle](const UnscheduledLocalCommand& order) {
            Log::Detail("Adding Command on frame: {0}. PlayerNumber: {1} cmd.SentAtFrame: {2} localFrame: {3}",
                        battle.Frame + 1, BaseOf(order.Command).PlayerNumber, battle.Frame, battle.Frame);
            battle.Order(order.Command);
            // Order 1 lies at index 0, where FrameOfOrder looks for it; given in frame 41, it is
            // noted for 42.
            _framesOfOrders.push_back(battle.Frame + 1);
        })
        .AddTo(_ties);
}

void ArenaOfflineSimClient::UpdateSim(float realSeconds)
{
    const float step = FrameStepSeconds().ToFloat();
    _elapsedTime += std::min(realSeconds, step);
    if (_elapsedTime < step)
        return;
    _elapsedTime -= step;
    // Raised before playing, so the play function already sees the number of its own frame.
    _currentSimFrame.Set(_currentSimFrame.Value() + 1);
    _playFrame(false);
}
