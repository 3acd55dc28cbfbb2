#pragma once

class Scene;

// The interface over a battle. Binds what the battle speaks to: IArenaHud, IArenaMenus and ITextFeedback.
void AddArenaHud(Scene& scene);
