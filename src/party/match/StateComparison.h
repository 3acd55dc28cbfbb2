#pragma once
#include "reactive/Disposable.h"
#include "sim/battles/BattleState.h"

#include <map>
#include <optional>

class MPStateCheck;
namespace QvSim
{
class Battle;
}

// Watches whether this device plays the same battle as the host. If they ever differ, both write the match as a battle
// file into the player's folder, and name the first field that differs.
class StateComparison final
{
public:
    StateComparison(QvSim::Battle& battle, MPStateCheck& check, bool isHost);

    void AfterFrame();

private:
    void ListenAsHost();
    void ListenAsClient();
    void CompareHash();
    void TellState();
    void Explain();
    void WriteDown(const std::string& difference);

    QvSim::Battle& _battle;
    MPStateCheck& _check;
    const bool _isHost;
    std::map<std::int64_t, std::uint64_t> _hostsHashes; // after frames that this device has yet to play
    bool _hasReported = false;
    std::int64_t _wantedAfter = 0; // a frame; 0: nobody has found a difference
    std::string _hostsState;
    bool _isHostsStateWhole = false;
    std::optional<std::vector<QvSim::StateField>> _ownState;
    DisposableGroup _ties;
};
