#pragma once
#include "data/DesignRecords.h"
#include "encounters/CampaignProgress.h"
#include "engine/draw/Picture.h"

class Button;
class SceneObject;

inline constexpr float StageHeight = 512; // of a card, with the room around it

// Who waits at a stage, in their colour; or none.
PicturePtr FindOpponent(const SceneObject& near, const Data::LevelSetupData& level);

// A stage of an island: who waits there, and how dangerous it is. All of it can be pressed: gives the button, or none
// while the stage is locked and only says why.
Button* AddStageCard(SceneObject& row, const Data::LevelSetupData& level, int number, ProgressionState state);
