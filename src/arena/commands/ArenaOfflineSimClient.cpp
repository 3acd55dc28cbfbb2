#include "arena/commands/ArenaOfflineSimClient.h"

#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/container/Container.h"
#include "reactive/Subject.h"
#include "sim/battles/Battle.h"

#include <algorithm>

void ArenaOfflineSimClient::Inject(Container& services)
{
    auto& battle = services.Get<QvSim::Battle>();
    services.Get<Observable<UnscheduledLocalCommand>>()
        .Subscribe([&battle](const UnscheduledLocalCommand& order) { battle.Order(order.Command); })
        .AddTo(_ties);
}

void ArenaOfflineSimClient::UpdateSim(float realSeconds)
{
    const float step = FrameStepSeconds().ToFloat();
    _elapsedTime += std::min(realSeconds, step);
    if (_elapsedTime < step)
        return;
    _elapsedTime -= step;
    _currentSimFrame.Set(_currentSimFrame.Value() + 1);
    _playFrame(false);
}
