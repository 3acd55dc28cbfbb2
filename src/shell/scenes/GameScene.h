#pragma once

class Scene;

// Upon the app: the player's profile and all that menus and battles share.
void BuildGameScene(Scene& scene);
