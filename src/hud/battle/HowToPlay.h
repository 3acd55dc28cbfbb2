#pragma once
class SceneObject;

// A page that shows in four pictures how a battle is played.
SceneObject& AddHowToPlay(SceneObject& canvas); // closed
