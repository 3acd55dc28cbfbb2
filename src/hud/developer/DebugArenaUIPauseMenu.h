#pragma once

class ArenaUIPauseMenu;

// For developers: a button in the pause menu that wins the battle at once.
void AddDebugArenaUIPauseMenu(ArenaUIPauseMenu& menu);
