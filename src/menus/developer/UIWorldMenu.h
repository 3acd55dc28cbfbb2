#pragma once

class DebugUIOptionPanel;

// The levels that only developers play: against hordes. The first one is open, the others can be unlocked.
void AddUIWorldMenu(DebugUIOptionPanel& panel);
