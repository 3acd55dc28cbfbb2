#pragma once

// The place for what makes a battle easier on purpose. There is nothing of the kind yet.
class CheatModeManager
{
};
