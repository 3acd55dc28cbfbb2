#pragma once
#include "data/DesignRecords.h"
#include "encounters/CampaignProgress.h"

class Button;
class SceneObject;

// A stage of an island: who waits there, how dangerous it is, and the way in. Gives the button, or none while the stage
// is locked.
Button* AddStageCard(SceneObject& row, const Data::LevelSetupData& level, int number, ProgressionState state);
