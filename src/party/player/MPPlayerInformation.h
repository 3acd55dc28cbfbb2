#pragma once
#include "online/messages/FixedText.h"
#include "online/objects/NetworkBehaviour.h"
#include "online/objects/NetworkVariable.h"
#include "party/player/NetworkLoadout.h"

// Who a player is and what he brings into battle. He alone writes it.
class MPPlayerInformation final : public NetworkBehaviour
{
public:
    NetworkVariable<Network_PlayerLoadout> Loadout{*this, WrittenBy::Owner};

private:
    NetworkVariable<bool> _isLoadOutSet{*this, WrittenBy::Owner};

public:
    NetworkVariable<FixedText<32>> PlayerDisplayName{*this, WrittenBy::Owner};

    bool IsLoadOutSet() const { return _isLoadOutSet.Value(); }
    void SetLoadOut(Network_PlayerLoadout loadout) // before the flag: who sees the flag has the loadout
    {
        if (Loadout.Set(std::move(loadout)))
            _isLoadOutSet.Set(true);
    }
    bool TrySetDisplayName(const std::string& displayName); // a longer one is cut
};
