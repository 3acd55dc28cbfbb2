#pragma once
#include "engine/scene/SceneObject.h"
#include "hud/ending/ArenaEncounterCompletionHandler.h"
#include "profile/ProfileInterface.h"

class ArenaTeamManager;
class DismissableOverlayManager;
class IEncounterAnalytics;
class LocalTempSave;
struct ArenaConfig;

// What follows a battle: it is recorded at once, by each kind of battle in its own way, and when its ending was seen,
// the game-over window shows what the player received. The window comes also when the recording fails.
class ArenaUICompletionHandler : public Component
{
public:
    void Inject(Container& services) override;

protected:
    virtual Task<ProfileInterface::Response> Record(GameSummary summary) = 0;
    virtual void Report(const GameSummary&) {} // once it is recorded

    int LocalMagicFind() const;

    // What was played, and who keeps it.
    const ArenaConfig* Request = nullptr;
    const Data::WorldZoneData* Zone = nullptr; // this one, or the next two, or none
    const Data::IslandData* Island = nullptr;
    const Data::LevelSetupData* Level = nullptr;
    const ArenaTeamManager* Teams = nullptr;
    ProfileInterface* Operations = nullptr;
    const LocalProfile* Player = nullptr;
    LocalTempSave* Counts = nullptr;
    IEncounterAnalytics* Analytics = nullptr;

private:
    Task<> Complete(GameSummary summary, Task<> ending);

    Container* _services = nullptr;
    DismissableOverlayManager* _overlays = nullptr;
};

template <std::derived_from<ArenaUICompletionHandler> Handler>
Template CompletionHandlerTemplate()
{
    return {"Completion", [](SceneObject& object) {
                object.Add<ArenaEncounterCompletionHandler>();
                object.Add<Handler>();
            }};
}
