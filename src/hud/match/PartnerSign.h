#pragma once
#include "engine/scene/Component.h"

class ArenaAssetLibrary;
class ArenaPlayer;
class ArenaTeamManager;
class Clock;
class IReadOnlyArenaObservables;
class NetworkManager;
class Text;
class UIOpponentInfoPanel;

// In a match: who fights on this player's side, in which colour, and whether he is still there.
class PartnerSign final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Plate = nullptr; // set by the template, like what follows
    UIOpponentInfoPanel* Partner = nullptr;
    Text* News = nullptr;

    void Inject(Container& services) override;
    void Update() override; // also while no frame comes

private:
    enum class State { Fights, IsBack, CantBeHeard, HasLeft, IsCutOff };

    void Refresh();
    const ArenaPlayer* FindPartner() const;
    State FindState() const;
    void Introduce(const ArenaPlayer& partner);
    void Tell(State state);

    const ArenaTeamManager* _teams = nullptr;
    const IReadOnlyArenaObservables* _battle = nullptr;
    const ArenaAssetLibrary* _assets = nullptr;
    const NetworkManager* _network = nullptr;
    const Clock* _clock = nullptr;
    const ArenaPlayer* _partner = nullptr;
    State _state = State::Fights;
    bool _hasLostConnection = false; // this device, and not the other one
    double _cameBack = 0;
    double _lastFrame = 0;
};

PartnerSign& AddPartnerSign(SceneObject& hud);
