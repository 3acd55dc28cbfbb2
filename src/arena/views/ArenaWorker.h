#pragma once
#include "arena/views/PlainView.h"
#include "engine/container/Template.h"

namespace QvSim
{
class WorkerAgent;
}

// A worker on its way between patch and nexus.
class ArenaWorker final : public PlainView
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::WorkerAgent& Worker() const { return *_worker; }
    void RefreshHealthBar();

private:
    const QvSim::WorkerAgent* _worker = nullptr;
};
Template ArenaWorkerTemplate();
