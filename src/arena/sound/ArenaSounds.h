#pragma once
#include "arena/commands/UnscheduledLocalCommand.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

#include <map>
#include <string>
#include <string_view>

class ArenaTeamManager;
class Assets;
class Clock;
class FrameWaits;
class SoundEffectsManager;
namespace QvSim
{
class BaseEntity;
class SimTeam;
class UnitGroup;
struct Damage;
struct SimEvent;
} // namespace QvSim

// Lets the battle be heard: every event and every order of the local player has its sound, from the place where it
// happens. However many fight, each sound comes only so often.
class ArenaSounds final : public Component
{
public:
    struct Kind {
        std::string_view Address;
        float SecondsBetween; // it is not heard more often
        float PitchRange = 0.06f;
        float SpatialBlend = 1;   // 0: equally loud wherever the camera looks
        float MaxSecondsLate = 0; // it begins up to that late, by chance
    };

    // The own recording of whoever makes it takes the place of the usual one, where there is such. Of several that are
    // called "hit", "hit2", … one is heard, by chance.
    void Play(const Kind& kind, const Vector3& place, const std::string& own = {});
    void NexusFalls(const Vector3& place);

    void Inject(Container& services) override;

private:
    void OnEvent(const QvSim::SimEvent& happened);
    void OnOrder(const UnscheduledLocalCommand& order);
    void PlayWork(const Kind& kind, const QvSim::BaseEntity& building);
    void PlayHit(const QvSim::Damage& damage, const Vector3& place);
    void PlayCapture(const QvSim::SimTeam* newOwner, const Vector3& place);
    void PlaySetOut(const QvSim::UnitGroup& group);
    Task<> Answer(std::string recording, Vector3 place); // a second later
    std::string OneRecordingOf(std::string address) const;

    const Clock* _clock = nullptr;
    FrameWaits* _frames = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    Assets* _assets = nullptr;
    SoundEffectsManager* _player = nullptr;
    std::map<std::string, double, std::less<>> _lastPlayed; // when
};
