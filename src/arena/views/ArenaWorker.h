#pragma once
#include "engine/container/Template.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class ArenaWorkerRig;
class Clock;
namespace QvSim
{
class WorkerAgent;
}

// A worker on its way between patch and nexus.
class ArenaWorker final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;

    const QvSim::WorkerAgent& Worker() const { return *_worker; }
    void RefreshHealthBar();

private:
    void ShowLoad();

    Container* _services = nullptr;
    Clock* _clock = nullptr;
    ArenaWorkerRig* _rig = nullptr; // a part of the same template
    const QvSim::WorkerAgent* _worker = nullptr;
    Vector3 _posCurrent;
    bool _isLoaded = false;
};
Template ArenaWorkerTemplate();
