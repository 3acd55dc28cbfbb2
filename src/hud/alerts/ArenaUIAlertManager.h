#pragma once
#include "arena/views/IArenaAlerts.h"
#include "engine/scene/Component.h"

#include <array>
#include <vector>

class ArenaCameraViewController;
class Camera;
class Clock;

// Tells of fights out of view: a button at the edge of the screen, on the side where it happens, that leads the camera
// there. What can be seen already only keeps its kind quiet for a while.
class ArenaUIAlertManager final : public Component, public IArenaAlerts
{
public:
    static constexpr bool NeedsRect = true; // the zone in which alerts stand

    void TryRaiseAlert(ArenaAlertType type, const Vector3& place) override;

    void Inject(Container& services) override;
    void Update() override;

private:
    struct Alert {
        SceneObject* Button;
        Vector3 Place;
        float SecondsRemaining;
    };
    bool IsSeen(const Vector3& place) const;
    void PositionAll() const; // later ones make way for earlier ones

    Camera* _camWorld = nullptr;
    ArenaCameraViewController* _camController = nullptr;
    const Clock* _clock = nullptr;
    std::array<float, 5> _remainingCooldown{}; // by kind
    std::vector<Alert> _activeAlerts;
};
