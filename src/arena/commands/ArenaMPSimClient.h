#pragma once
#include "arena/commands/IArenaSimClient.h"
#include "engine/container/Injectable.h"
#include "reactive/Disposable.h"

#include <memory>

class ArenaTeamManager;
class Container;
class IReadOnlyArenaObservables;
class NetworkManager;
class OnlineBattle;
namespace QvSim
{
class Battle;
}

// A battle that others play, too. Its frames come with the ticks of the network, and with time alone once the host has
// gone; orders go to him, and act on every device in the same frame.
class ArenaMPSimClient final : public Injectable, public IArenaSimClient
{
public:
    ArenaMPSimClient();
    ~ArenaMPSimClient() override;
    void Inject(Container& services) override;

    const ReadOnlyReactiveProperty<std::int64_t>& CurrentFrame() const override { return _currentFrame; }
    Fixed FrameStepSeconds() const override;
    int OrdersGiven() const override;
    std::optional<std::int64_t> FrameOfOrder(int order) const override;
    void Begin(PlayFrame playFrame) override;
    bool IsJoining() const override;
    void UpdateSim(float realSeconds) override;

private:
    void PlayNextFrame();

    QvSim::Battle* _battle = nullptr;
    NetworkManager* _network = nullptr;
    IReadOnlyArenaObservables* _battleState = nullptr;
    ArenaTeamManager* _teams = nullptr;
    std::unique_ptr<OnlineBattle> _match;
    ReactiveProperty<std::int64_t> _currentFrame;
    float _elapsedTime = 0; // towards the next frame, without the host
    DisposableGroup _ties;
};
