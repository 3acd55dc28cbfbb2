#pragma once
#include "online/objects/NetworkMember.h"
#include "party/player/NetworkLoadout.h"
#include "reactive/Disposable.h"
#include "sim/battles/Battle.h"

#include <functional>
#include <map>

class NetworkManager;
class PlayerCommunicatorDirectory;

// At the host of a match: who plays in the battle. For whoever has gone, or is cut off for long, a computer plays on
// until he is back.
class MatchRoster final
{
public:
    static constexpr std::int32_t HostPlayer = 1;

    // What a player brings into this battle, made of the loadout that he has shown to all.
    using MakePlayer =
        std::function<QvSim::EncounterSetup::PlayerSetup(int networkPlayer, const Network_PlayerLoadout&)>;
    // All devices hear of who comes and goes by orders.
    using SendOrder = std::function<void(const QvSim::SimCommand&)>;

    MatchRoster(QvSim::Battle& battle, PlayerCommunicatorDirectory& directory, MakePlayer makePlayer, SendOrder send);

    void Admit(std::int32_t networkPlayer);
    void Leave(std::int32_t networkPlayer); // for good, or until he asks to be let in again
    void GiveUpOnTheSilent();               // with each frame
    bool IsEmpty() const { return _humans.empty(); }
    std::vector<std::int32_t> TakeAll() { return std::exchange(_humans, {}); }

    // By which a computer plays on for somebody, on whatever device.
    static QvSim::SimCommand MakeComputerOrder(QvSim::Battle& battle, std::int32_t networkPlayer);

private:
    void FollowConnections(NetworkManager& network);
    bool CanFight(std::int32_t networkPlayer, const Network_PlayerLoadout& loadout) const;
    bool IsHuman(std::int32_t networkPlayer) const;
    void GiveToComputer(std::int32_t networkPlayer);
    void Send(QvSim::SimCommand order) const;

    QvSim::Battle& _battle;
    PlayerCommunicatorDirectory& _directory;
    MakePlayer _makePlayer;
    SendOrder _send;
    std::vector<std::int32_t> _humans;            // who came in, and has not left
    std::map<std::int32_t, std::int64_t> _cutOff; // who has his player back when he is, and since when
    std::map<std::int32_t, int> _comings;         // how often each player has asked to be let in
    DisposableGroup _ties;
};
