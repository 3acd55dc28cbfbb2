#pragma once
class SceneObject;

// What the computer opponents think, anew each second: how urgent each of their tasks is, and which one acts.
SceneObject& AddArenaUIAIDebugPanel(SceneObject& hud); // closed
