#pragma once
#include "engine/scene/Component.h"

#include <string_view>

class ArenaSounds;
class ArenaTeamManager;
class Clock;
struct UnscheduledLocalCommand;
struct Vector3;
namespace QvSim
{
struct SimEvent;
}

// Gorvalds have voices without words. Each kind has its own recordings, "Voices/" and its id, one for each line,
// or several: "…_casts" and "…_casts2" take turns by chance.
class GorvaldVoices final : public Component
{
public:
    struct Line {
        std::string_view Name;
        float SecondsBetween; // it is not said more often
    };

    void Inject(Container& services) override;
    void Update() override;

private:
    void Say(std::string_view gorvald, const Line& line, const Vector3& place, float spatialBlend = 1);
    void SayOurs(const Line& line); // the local player's speaks as if it stood beside the player
    void OnEvent(const QvSim::SimEvent& happened);
    void OnOrder(const UnscheduledLocalCommand& order);

    const Clock* _clock = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    ArenaSounds* _sounds = nullptr; // of the same object
    bool _hasGreeted = false;
};
