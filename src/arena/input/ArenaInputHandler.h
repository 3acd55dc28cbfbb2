#pragma once
#include "arena/input/DropTargetManager.h"

class ArenaCameraViewController;
class ArenaCommandInterface;
class ArenaTeamManager;
class Assets;
class Camera;
class Clock;
class Crowd;
class GroundMark;
class Screen;
class SoundEffectsManager;
namespace QvSim
{
class Gorvald;
class SimWorld;
struct ISimBuildingInstanceData;
struct ISimGorvaldAbilityInstanceData;
struct ISimSlugInstanceData;
} // namespace QvSim

// Where a drag that begins on a button of the interface becomes an order in the world. The button tells when the finger
// has left it (picked up), moves on (dragged), is back over it (stowed), and where it let go (dropped, placed) or that
// nothing shall happen (canceled). Meanwhile the ground shows where the order would land. Two thumbs may drag two
// orders. Dropping answers whether an order was given.
class ArenaInputHandler final : public Component
{
public:
    // Of two abilities, the one that was picked up last is shown and can be placed.
    void PickedUpGorvaldAbility(const QvSim::ISimGorvaldAbilityInstanceData& ability, Vector2 screen);
    void DraggedGorvaldAbility(const QvSim::ISimGorvaldAbilityInstanceData& ability, Vector2 screen);
    void StowedGorvaldAbility(const QvSim::ISimGorvaldAbilityInstanceData& ability);
    void CanceledGorvaldAbility(const QvSim::ISimGorvaldAbilityInstanceData& ability);
    bool PlacedGorvaldAbilityInWorld(const QvSim::ISimGorvaldAbilityInstanceData& ability); // where it was dragged last
    // Why the ability does nothing there, in a few words, or null.
    const char* WhyNotCastAt(Vector2 screen, const QvSim::ISimGorvaldAbilityInstanceData& ability) const;

    void PickedUpSpawnSlugButton(Vector2 screen);
    void DraggedSpawnSlugButton(Vector2 screen) { _spawnTargets->UpdateDrag(screen); }
    void StowedSpawnSlugButton() { _spawnTargets->CancelDrag(); }
    void CanceledSpawnSlugButton() { _spawnTargets->CancelDrag(); }
    bool DroppedSpawnSlugButton(Vector2 screen, const QvSim::ISimSlugInstanceData* slug); // none: all that are trained

    void PickedUpDefenceTowerButton(Vector2 screen, const QvSim::ISimBuildingInstanceData& tower);
    void DraggedDefenceTowerButton(Vector2 screen) { _buildTargets->UpdateDrag(screen); }
    void StowedDefenceTowerButton() { _buildTargets->CancelDrag(); }
    void CanceledDefenceTowerButton() { _buildTargets->CancelDrag(); }
    bool DroppedDefenceTowerButton(Vector2 screen, const QvSim::ISimBuildingInstanceData& tower);

    void PickedUpGorvaldMoveButton(Vector2 screen);
    void DraggedGorvaldMoveButton(Vector2 screen) { _moveTargets->UpdateDrag(screen); }
    void StowedGorvaldMoveButton() { _moveTargets->CancelDrag(); }
    void CanceledGorvaldMoveButton() { _moveTargets->CancelDrag(); }
    bool DroppedGorvaldMoveButton(Vector2 screen, const QvSim::Gorvald& gorvald);

    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

private:
    void PanAtEdge();
    const DropTargetManager* TryGetDraggedTargets() const;
    void Play(std::string_view sound) const;

    void ShowAbility();
    void HideAbility();

    Assets* _assets = nullptr;
    SoundEffectsManager* _sounds = nullptr;
    const Clock* _clock = nullptr;
    const Screen* _screen = nullptr;
    const Camera* _camera = nullptr;
    ArenaCameraViewController* _view = nullptr;
    QvSim::SimWorld* _world = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    ArenaCommandInterface* _commands = nullptr;
    ArenaSlugSpawnTargetManager* _spawnTargets = nullptr;
    ArenaGorvaldMoveTargetManager* _moveTargets = nullptr;
    ArenaTowerBuildTargetManager* _buildTargets = nullptr;
    Crowd* _crowd = nullptr;

    bool _tookCameraAlong = false;
    std::optional<float> _secondsAtEdge; // of the screen; none before a finger has been away from it
    const QvSim::ISimGorvaldAbilityInstanceData* _ability = nullptr;
    std::optional<Vector2> _abilityFinger; // while it is over the battlefield
    GroundMark* _abilityCursor = nullptr;
    GroundMark* _blockedCursor = nullptr;
    GroundMark* _allowedCastRadius = nullptr;
    DragSign* _sign = nullptr;
};
