#pragma once

class SceneObject;

// Lets the player's hands reach the battlefield. The object is the one above all views: a drag that begins on a
// building moves the camera like one that begins beside it.
void AddArenaInput(SceneObject& arena);
