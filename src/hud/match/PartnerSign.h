#pragma once
#include "engine/scene/Component.h"
#include "online/objects/NetworkMember.h"

#include <optional>

class ArenaAssetLibrary;
class ArenaPlayer;
class ArenaTeamManager;
class ArenaUIReminder;
class Clock;
class IReadOnlyArenaObservables;
class MPCommunicator;
class NetworkManager;
class PlayerCommunicatorDirectory;
class Text;
class UIOpponentInfoPanel;
namespace QvSim
{
class SimWorld;
}

// In a match: who fights on this player's side, in which colour, and whether he is there. While the battle stands
// still, a larger sign in its middle says for whom it waits.
class PartnerSign final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Plate = nullptr; // set by the template, like what follows
    UIOpponentInfoPanel* Partner = nullptr;
    Text* News = nullptr;
    SceneObject* Standstill = nullptr;
    Text* Awaited = nullptr;

    void Inject(Container& services) override;
    void Update() override; // also while no frame comes

private:
    // Of the other one, but for the last: that is this device.
    enum class State { Fights, IsBack, CantBeHeard, WasCutOff, HasLeft, HasNoConnection };

    static const char* NewsOf(State state);
    void Refresh();
    const ArenaPlayer* FindPartner() const;
    State FindState();
    bool StandsStill() const;
    void ExpectFriend();
    void Introduce(const ArenaPlayer& partner);
    void Tell(State state);

    Container* _services = nullptr;
    ArenaUIReminder* _hints = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    const IReadOnlyArenaObservables* _battle = nullptr;
    const ArenaAssetLibrary* _assets = nullptr;
    const NetworkManager* _network = nullptr;
    const PlayerCommunicatorDirectory* _party = nullptr;
    const Clock* _clock = nullptr;
    const QvSim::SimWorld* _world = nullptr;
    const ArenaPlayer* _partner = nullptr;
    std::optional<ClientId> _partnersId;       // in the session
    const MPCommunicator* _expected = nullptr; // in the party, and not yet in the battle
    State _state = State::Fights;
    std::optional<State> _whyGone;   // as long as a computer plays for him
    bool _hasLostConnection = false; // this device, and not the other one
    bool _wasAway = false;           // the other one, and he has not been welcomed since
    double _welcomeUntil = 0;
    double _lastFrame = 0;
};

PartnerSign& AddPartnerSign(SceneObject& hud);
