#pragma once
#include "online/objects/NetworkBehaviour.h"
#include "online/objects/RemoteCall.h"

// What devices tell each other to find out whether they play the same battle, on the host's object. A difference is
// looked for in the state after a frame that nobody has played yet.
class MPStateCheck final : public NetworkBehaviour
{
public:
    Event<std::int64_t, std::uint64_t> OnHostsHash; // after this frame
    Event<std::int64_t> OnDifference;               // somebody has another battle than the host
    Event<std::int64_t> OnWantedState;              // after this frame
    Event<const std::string&, bool> OnHostsState;   // a piece of it, and whether it is the last
    Event<const std::string&> OnExplanation;        // of the difference

    ClientRpc<std::int64_t, std::uint64_t> TellHashClientRpc{
        *this, [this](std::int64_t frame, std::uint64_t hash) { OnHostsHash.Publish(frame, hash); }};
    ServerRpc<std::int64_t> ReportDifferenceServerRpc{
        *this, CalledBy::Everybody, [this](ClientId, std::int64_t frame) { OnDifference.Publish(frame); }};
    ClientRpc<std::int64_t> WantStateClientRpc{*this, [this](std::int64_t frame) { OnWantedState.Publish(frame); }};
    ClientRpc<std::string, bool> TellStateClientRpc{
        *this, [this](const std::string& piece, bool isLast) { OnHostsState.Publish(piece, isLast); }};
    ServerRpc<std::string> ExplainServerRpc{*this, CalledBy::Everybody, [this](ClientId, const std::string& words) {
                                                OnExplanation.Publish(words.substr(0, 500));
                                            }};
};
