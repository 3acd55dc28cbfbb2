#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "sim/entities/EntityRef.h"

#include <optional>
#include <vector>

class ArenaTeamManager;
class GroundMark;
namespace QvSim
{
class SimTeam;
class SimWorld;
} // namespace QvSim

// While an order is dragged over the battlefield, shows with rings where it can be dropped, and with a cursor where it
// would land now. Which places those are, derived classes ask the battle anew each time: it goes on meanwhile.
class DropTargetManager : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;

    void UpdateDrag(const Vector3& ground); // from the first time on it shows the targets
    void CancelDrag();
    std::optional<QvSim::EntityRef> ReleaseDrag(const Vector3& ground); // the target on which the drop falls

protected:
    struct Target {
        QvSim::EntityRef Ref;
        Vector3 Place;
    };
    // The cursor is shown beside all targets.
    DropTargetManager(float hoverRadius, std::string cursorPicture, float cursorDiameter)
        : _hoverRadius(hoverRadius), _cursorPicture(std::move(cursorPicture)), _cursorDiameter(cursorDiameter)
    {
    }
    // In a fixed order: where two overlap, the first one is hit.
    virtual std::vector<Target> FindTargets(const QvSim::SimTeam& localTeam) const = 0;

    const QvSim::SimWorld& World() const { return *_world; }

private:
    std::vector<Target> FindTargets() const;
    std::optional<QvSim::EntityRef> TryGetTarget(const Vector3& ground) const;

    const float _hoverRadius;
    const std::string _cursorPicture;
    const float _cursorDiameter;
    const QvSim::SimWorld* _world = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    GroundMark* _cursor = nullptr;
    std::vector<GroundMark*> _rings; // kept for the next drag
};

// Slugs can be sent to whatever they can capture.
class ArenaSlugSpawnTargetManager final : public DropTargetManager
{
public:
    ArenaSlugSpawnTargetManager() : DropTargetManager(1.75f, "Pictures/marks/send_here", 3) {}

private:
    std::vector<Target> FindTargets(const QvSim::SimTeam& localTeam) const override;
};

// The Gorvald can be sent to its team's slots and home, and nowhere else.
class ArenaGorvaldMoveTargetManager final : public DropTargetManager
{
public:
    ArenaGorvaldMoveTargetManager() : DropTargetManager(2, "Pictures/marks/aim_blocked", 1.6f) {}

private:
    std::vector<Target> FindTargets(const QvSim::SimTeam& localTeam) const override;
};
