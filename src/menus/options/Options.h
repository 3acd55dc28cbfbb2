#pragma once
class SceneObject;

// Sounds, reports, and who made the game. All works at once. Above everything else, until it is closed.
void ShowOptions(const SceneObject& near);

// The player's name for others to see, to be changed.
void ShowNameWindow(const SceneObject& near);
