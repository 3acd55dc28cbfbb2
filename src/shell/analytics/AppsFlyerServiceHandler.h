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
        _sink = &services.Get<IAnalyticsSink>();
        Begin();
    }
    // Again when the player has allowed it: what is sent before is dropped.
    void Begin()
    {
        Log::Information("Initializing AppsFlyer");
        _sink->Send("af_start", {});
    }

private:
    IAnalyticsSink* _sink = nullptr;
};
