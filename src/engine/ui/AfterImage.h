#pragma once

class SceneObject;

// Shows an object on a canvas, which is about to be switched off or destroyed, for a moment longer: it shrinks and
// fades in its place. Nobody has to wait for that: the object itself can go at once.
void LeaveAfterImage(SceneObject& leaving, float endScale = 0.92f);
