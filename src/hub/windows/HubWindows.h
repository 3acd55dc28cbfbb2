#pragma once
#include "party/account/GameNewsProvider.h"

class SceneObject;
struct SurveyInfo;

// Windows above the hub. They close like any other.
void ShowNews(const SceneObject& near, const std::vector<GameNewsEntry>& entries);
void ShowSurvey(const SceneObject& near, const SurveyInfo& survey); // reports whether the player opened it
