#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <optional>

class ArenaCameraViewController;
class ArenaCommandInterface;
class ArenaGorvaldMoveTargetManager;
class ArenaSlugSpawnTargetManager;
class ArenaTeamManager;
class Camera;
class Clock;
class DropTargetManager;
class GroundMark;
class Screen;
class SoundEffectsManager;
struct SoundEffectData;
namespace QvSim
{
class Gorvald;
class SimWorld;
struct ISimGorvaldAbilityInstanceData;
struct ISimSlugInstanceData;
} // namespace QvSim

// Where a drag that begins on a button of the interface becomes an order in the world. The button tells when the finger
// has left it (picked up), moves on (dragged), is back over it (stowed), and where it let go (dropped, placed) or that
// nothing shall happen (canceled). Meanwhile the ground shows where the order would land.
class ArenaInputHandler final : public Component
{
public:
    void PickedUpGorvaldAbility(const QvSim::ISimGorvaldAbilityInstanceData& ability, Vector2 screen);
    void DraggedGorvaldAbility(Vector2 screen);
    void StowedGorvaldAbility();
    void CanceledGorvaldAbility();
    void PlacedGorvaldAbilityInWorld(); // where it was dragged last

    void PickedUpSpawnSlugButton(Vector2 screen);
    void DraggedSpawnSlugButton(Vector2 screen);
    void StowedSpawnSlugButton();
    void CanceledSpawnSlugButton();
    void DroppedSpawnSlugButton(Vector2 screen, const QvSim::ISimSlugInstanceData* slug); // none: all that are trained

    void PickedUpGorvaldMoveButton(Vector2 screen);
    void DraggedGorvaldMoveButton(Vector2 screen);
    void StowedGorvaldMoveButton();
    void CanceledGorvaldMoveButton();
    void DroppedGorvaldMoveButton(Vector2 screen, const QvSim::Gorvald& gorvald);

    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

private:
    void PanAtEdge();
    Vector3 PlaceAt(Vector2 screen) const;
    void Drag(DropTargetManager& targets, Vector2 screen);
    void EndDrag();
    void Play(std::string_view sound) const;

    void ShowAbility();
    void HideAbility();
    bool CanCastAt(const Vector3& ground) const;

    Container* _services = nullptr;
    const Clock* _clock = nullptr;
    const Screen* _screen = nullptr;
    const Camera* _camera = nullptr;
    ArenaCameraViewController* _view = nullptr;
    QvSim::SimWorld* _world = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    ArenaCommandInterface* _commands = nullptr;
    ArenaSlugSpawnTargetManager* _spawnTargets = nullptr;
    ArenaGorvaldMoveTargetManager* _moveTargets = nullptr;

    // Two thumbs may drag at once: an ability has a finger of its own.
    DropTargetManager* _targets = nullptr; // that are shown now
    Vector2 _targetFinger;
    std::optional<float> _secondsAtEdge; // of the screen; none before a finger has been away from it
    const QvSim::ISimGorvaldAbilityInstanceData* _ability = nullptr;
    std::optional<Vector2> _abilityFinger; // while it is over the battlefield
    GroundMark* _abilityCursor = nullptr;
    GroundMark* _blockedCursor = nullptr;
    GroundMark* _allowedCastRadius = nullptr;
};
