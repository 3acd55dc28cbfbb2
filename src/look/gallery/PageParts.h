#pragma once
#include "engine/scene/Scene.h"

// What the pages share, and the builders that have files of their own.

// A panel in the middle of a new canvas, with a title; what is added to it stands in a column.
SceneObject& AddPagePanel(Scene& scene, const std::string& title);

void BuildWorldPage(Scene& scene);
void BuildParticlesPage(Scene& scene);
void BuildAnimationPage(Scene& scene);

void BuildTextPage(Scene& scene);
void BuildSoundPage(Scene& scene);
void BuildPicturesPage(Scene& scene);

void BuildScreenPage(Scene& scene);
void BuildWindowPage(Scene& scene);

void BuildButtonsPage(Scene& scene);
void BuildOptionsPage(Scene& scene);
void BuildSlidersPage(Scene& scene);
void BuildTextFieldsPage(Scene& scene);
void BuildDropdownPage(Scene& scene);
void BuildScrollAreaPage(Scene& scene);
void BuildLayoutPage(Scene& scene);
