#pragma once
#include "engine/scene/SceneObject.h"
#include "reactive/ObservablePile.h"

class ArenaPlayer;
class ArenaTeamManager;
class Clock;
class Text;

// What the computer opponents think: a readout for each, with how urgent each of their tasks is and which ones act. It
// is read anew each second while it is seen.
class ArenaUIAIDebugPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* ClonedContentParent = nullptr; // set by the template

    void ToggleVisible() { Object().SetActive(!Object().IsSwitchedOn()); }

    void Inject(Container& services) override;
    void OnEnable() override { Refresh(); }
    void Update() override;

private:
    void Refresh();
    void AddReadout(const ObservableListMembership<ArenaPlayer*>& member);
    void UpdateRepresentation(Text& readout, const ArenaPlayer& player);

    const ArenaTeamManager* _arenaTeamManager = nullptr;
    const Clock* _clock = nullptr;
    ObservablePile<ArenaPlayer*> _players;
    Subject<Unit> _refreshNow;
    float _secondsLeft = 0;
    std::vector<std::string> _statusStrings; // of one task or opponent at a time
};

ArenaUIAIDebugPanel& AddArenaUIAIDebugPanel(SceneObject& hud); // closed
