#pragma once
#include "cards/stats/StatReading.h"
#include "engine/draw/Picture.h"
#include "engine/ui/UIRect.h"

class Image;
class Text;

// A sign, its name, and at the right a number in the colour of its change; a cell of a grid.
Text& AddUIStat(SceneObject& parent, std::string name, PicturePtr icon, const StatReading& reading);
// Without the name, one above the other: for the narrow face of a badge.
UIRect& AddUIPrimaryStat(SceneObject& parent, PicturePtr icon, const StatReading& reading);

// Adds a cell for each stat that there is, in the order in which players compare them.
void AddUIStats(SceneObject& grid, const QvSim::DynamicStatBag& stats, bool showModifiers = true);
// Adds a cell for each kind of damage of which more or less than all comes through; false when there is none.
bool AddUIResistances(SceneObject& grid, const QvSim::DynamicStatBag& stats, bool showModifiers = true);

// Shows one stat against the greatest that there is.
class UIStatBar final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Image* ImageBar = nullptr; // set by the template, like the next one
    Text* TextValue = nullptr;

    void Config(double base, double combined, double max);
    void SetScale(double scale); // 0 to 1
};

UIStatBar& AddUIStatBar(SceneObject& parent, std::string name, PicturePtr icon, float width);
