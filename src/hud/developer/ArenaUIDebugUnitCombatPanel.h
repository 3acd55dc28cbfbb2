#pragma once
class ArenaTeamManager;
class SceneObject;

// Puts slugs of any kind, level and rank into the pen of either player, and sends them: fights without towers.
SceneObject& AddArenaUIDebugUnitCombatPanel(SceneObject& hud); // closed

bool ToggleAIBehaviour(ArenaTeamManager& teams); // the computer opponents stop thinking (false), or begin again
