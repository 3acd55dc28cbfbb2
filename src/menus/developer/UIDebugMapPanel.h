#pragma once

class DebugUIOptionPanel;

// For trying out maps, the player's own ones too: against any opponent, and with an ally if one is wanted. It opens as
// it was left.
void AddUIDebugMapPanel(DebugUIOptionPanel& panel);
