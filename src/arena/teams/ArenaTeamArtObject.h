#pragma once
#include "engine/scene/Component.h"
#include "sim/players/TeamNumber.h"

namespace QvSim
{
class OwnerInfo;
class SimTeam;
} // namespace QvSim

// A view whose look depends on the team that owns it: it shows one of its art objects. Blue is the home team's first
// player, green every further one, red the away team.
class ArenaTeamArtObject : public Component
{
public:
    // Set by the template; each may be missing and may serve several looks.
    SceneObject* TeamNoneArt = nullptr;
    SceneObject* TeamBlueArt = nullptr;
    SceneObject* PlayerGreenArt = nullptr;
    SceneObject* TeamRedArt = nullptr;
    SceneObject* LockedToBlueArt = nullptr; // of what can't change hands
    SceneObject* LockedToGreenArt = nullptr;
    SceneObject* LockedToRedArt = nullptr;

    void SetTeamArt(const QvSim::OwnerInfo& owner); // of an owned entity; throws when nobody owns it
    void SetTeamArt(const QvSim::SimTeam* owner, int playerNumOnTeam, bool isLocked);

    static int ClampTeamNumber(int teamNumber) { return teamNumber <= 1 ? 1 : 2; }

protected:
    void SetTeamArt(QvSim::TeamNumber team, int playerNumOnTeam, bool isLocked);

private:
    void ShowOnly(SceneObject* shown);
};
