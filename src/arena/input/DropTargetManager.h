#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "sim/entities/EntityRef.h"

#include <optional>
#include <vector>

class ArenaPlayer;
class ArenaTeamManager;
class Camera;
class DragSign;
class GroundMark;
class Screen;
namespace QvSim
{
class SimWorld;
}

// While an order is dragged over the battlefield, shows with rings where it can be dropped, with a cursor where it
// would land now, and beside the finger, in words, what that would do. Which places those are, derived classes ask the
// battle anew each time: it goes on meanwhile.
class DropTargetManager : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

    void UpdateDrag(Vector2 screen); // from the first time on it shows the targets
    void CancelDrag();
    std::optional<QvSim::EntityRef> ReleaseDrag(Vector2 screen); // the target on which the drop falls

    const std::optional<Vector2>& Finger() const { return _finger; } // while it drags
    bool IsOverTarget() const { return static_cast<bool>(_hoveredTarget); }
    void SetReach(float reach) { _reach = reach; } // of what would stand there: a circle shows it
    Vector3 PlaceAt(Vector2 screen) const;
    virtual bool TakesDropsAt(const Vector3& /*place*/) const { return false; }  // beside all targets
    virtual Vector3 PlaceMeant(Vector2 screen) const { return PlaceAt(screen); } // by a drop beside them

protected:
    struct Target {
        QvSim::EntityRef Ref;
        Vector3 Place;
        float Radius;        // in which it takes the drop
        const char* Promise; // what a drop here does
    };
    // What is said beside all targets, where a drop does nothing, and where it does something.
    explicit DropTargetManager(const char* whyNot, const char* promiseElsewhere = "")
        : _whyNot(whyNot), _promiseElsewhere(promiseElsewhere)
    {
    }
    virtual std::vector<Target> FindTargets(const ArenaPlayer& local) const = 0;

    const QvSim::SimWorld& World() const { return *_world; }
    const ArenaPlayer* TryGetLocalPlayer() const;

private:
    std::vector<Target> FindTargets() const;
    const Target* TryGetNearest(const std::vector<Target>& targets, Vector2 screen) const;
    void Show();

    void ShowElsewhere();

    const char* const _whyNot;
    const char* const _promiseElsewhere;
    const QvSim::SimWorld* _world = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    std::optional<Vector2> _finger;
    QvSim::EntityRef _hoveredTarget;
    GroundMark* _cursor = nullptr;
    GroundMark* _blockedCursor = nullptr;
    GroundMark* _reachCircle = nullptr;
    float _reach = 0;
    std::vector<GroundMark*> _rings; // kept for the next drag
    DragSign* _sign = nullptr;
};

// Slugs can be sent wherever one can walk, but to what they can capture and to the enemy's nexus they go by themselves.
class ArenaSlugSpawnTargetManager final : public DropTargetManager
{
public:
    static constexpr const char* WhyNot = "Nobody can walk there";

    ArenaSlugSpawnTargetManager();
    bool TakesDropsAt(const Vector3& place) const override; // where one can walk, or right beside that
    Vector3 PlaceMeant(Vector2 screen) const override;

private:
    std::vector<Target> FindTargets(const ArenaPlayer& local) const override;
};

// The Gorvald can be sent home and to those of its team's slots on which none stands, and nowhere else. Back where he
// stands, he stays.
class ArenaGorvaldMoveTargetManager final : public DropTargetManager
{
public:
    ArenaGorvaldMoveTargetManager();

private:
    std::vector<Target> FindTargets(const ArenaPlayer& local) const override;
};

// Towers are built on the player's free slots.
class ArenaTowerBuildTargetManager final : public DropTargetManager
{
public:
    ArenaTowerBuildTargetManager();

private:
    std::vector<Target> FindTargets(const ArenaPlayer& local) const override;
};
