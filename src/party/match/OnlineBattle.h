#pragma once
#include "party/match/HostsPace.h"
#include "party/match/MPGameSession.h"
#include "party/match/MatchRoster.h"
#include "party/match/StateComparison.h"
#include "sim/battles/Battle.h"

#include <deque>

// Plays one battle together with the other devices of the party, frame by frame the same. The host checks every order
// and gives it its frame; nobody plays a frame for which an order can still come. Without the host each goes on alone.
class OnlineBattle final
{
public:
    using MakePlayer = MatchRoster::MakePlayer;

    // The battle has not begun, and is the same on every device. Orders that were given before come at once.
    OnlineBattle(QvSim::Battle& battle, MPGameSession& session, PlayerCommunicatorDirectory& directory,
                 MakePlayer makePlayer);
    ~OnlineBattle();
    OnlineBattle(const OnlineBattle&) = delete;

    // Plays the next frame, or says that it has to wait. Who shows the battle puts his own here, and leaves out what
    // only looks good while this device catches up.
    std::function<bool(bool isCatchingUp)> PlayFrame = [this](bool) { return _battle.PlayFrame(); };

    void Begin(); // this device is ready: friends may come in, and the host's frames count
    void Order(const QvSim::SimCommand& order); // of this device's player
    int OrdersGiven() const { return static_cast<int>(_framesOfOrders.size() + _unanswered.size()); }
    // In which one an order acts, the first being 1. None as long as the host has not answered; 0: he refused it.
    std::optional<std::int64_t> FrameOfOrder(int order) const;
    void Forfeit(); // tells the others that he has gone
    // With each tick: plays the next frame, or none while the host is not as far. Who is far behind plays many, but no
    // longer than a loading screen may stand still. Gives how many.
    int Tick();
    bool IsAlone() const { return _isAlone; } // the host has gone, and with him the network's ticks
    bool IsCatchingUp() const { return _isCatchingUp; }
    Event<> OnHostGaveUp; // the party has lost its head, though its connection stands

private:
    void FollowOrders(MPCommunicator& host);
    void FollowPlayers(MPCommunicator& host);
    std::optional<std::string> Check(ClientId sender, const std::string& type, const std::string& json);
    bool IsStepTaken(const QvSim::SimCommand& upgrade, std::int64_t actsAt);
    void HearAnswer(bool isRecorded);
    void Schedule(const Network_RecordedCommand& recorded);
    void Hear(const ControlEvent& event);
    void GoOnAlone();
    int TickAsHost();
    bool IsCutOffFromFriends() const;
    int TickAsClient();
    bool PlayNextFrame(bool isCatchingUp = false);
    void LetAllSeeTheEnd();
    void LeaveSession();
    void Send(const QvSim::SimCommand& order) const;

    QvSim::Battle& _battle;
    MPGameSession* _session; // none once this device is alone
    PlayerCommunicatorDirectory& _directory;
    MakePlayer _makePlayer;
    const std::int32_t _localPlayer;
    const bool _isHost;
    std::optional<MatchRoster> _roster;           // at the host
    std::map<std::uint64_t, std::int64_t> _steps; // in which frame each structure has its last upgrade
    std::vector<std::int64_t> _framesOfOrders;    // of this device's player, as far as they were answered
    std::deque<QvSim::SimCommand> _unanswered;    // those after them
    std::int64_t _lastScheduled = 0;              // in which frame the order acts that was recorded last
    bool _hasHostGoneHome = false;                // he plays no more frames
    std::unique_ptr<StateComparison> _comparison; // with the host
    bool _isAlone = false;
    bool _isCatchingUp = false;
    HostsPace _pace;
    DisposableGroup _ties;
};
