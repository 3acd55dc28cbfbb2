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
    bool IsOverTarget() const { return _isOverTarget; }
    Vector3 PlaceAt(Vector2 screen) const;

protected:
    struct Target {
        QvSim::EntityRef Ref;
        Vector3 Place;
        float Radius;        // in which it takes the drop
        const char* Promise; // what a drop here does
    };
    struct Looks {
        std::string Cursor; // beside all targets
        float CursorDiameter;
        const char* PromiseElsewhere;
        bool TakesDropsElsewhere = false;
    };
    explicit DropTargetManager(Looks looks) : _looks(std::move(looks)) {}
    virtual std::vector<Target> FindTargets(const ArenaPlayer& local) const = 0;

    const QvSim::SimWorld& World() const { return *_world; }

private:
    std::vector<Target> FindTargets() const;
    const Target* TryGetNearest(const std::vector<Target>& targets, Vector2 screen) const;
    void Show();

    const Looks _looks;
    const QvSim::SimWorld* _world = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    std::optional<Vector2> _finger;
    bool _isOverTarget = false;
    GroundMark* _cursor = nullptr;
    std::vector<GroundMark*> _rings; // kept for the next drag
    DragSign* _sign = nullptr;
};

// Slugs can be sent anywhere, but to what they can capture and to the enemy's nexus they go by themselves.
class ArenaSlugSpawnTargetManager final : public DropTargetManager
{
public:
    ArenaSlugSpawnTargetManager();

private:
    std::vector<Target> FindTargets(const ArenaPlayer& local) const override;
};

// The Gorvald can be sent home and to those of its team's slots on which none stands, and nowhere else.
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
