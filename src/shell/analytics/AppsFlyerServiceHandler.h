#pragma once
#include "base/Log.h"
#include "engine/container/Container.h"
#include "shell/analytics/IAnalyticsSink.h"

// Begins the attribution with the game. Its key is a matter of the service behind the sink, and never told here.
class AppsFlyerServiceHandler final : public Injectable
{
public:
    void Inject(Container& services) override
    {
        Log::Information("Initializing AppsFlyer");
        services.Get<IAnalyticsSink>().Send("af_start", {});
    }
};
