#pragma once

class Scene;

// The map editor. It stands on the game's scene, or on any that binds ArenaAssetLibrary and GameAssetsScriptable.
void BuildEditorScene(Scene& scene);
