#pragma once
#include "cards/stats/StatReading.h"
#include "engine/draw/Picture.h"
#include "engine/ui/UIRect.h"

#include <bitset>
#include <vector>

class Image;
class Text;

namespace UIStats
{
// Which stats a list has, and whether it tells what has changed them: "12 (+2)".
struct VisibilityConfig {
    bool ShowModifiers = true;

    bool IsVisible(Data::StatType stat) const { return _visibleStats[static_cast<std::size_t>(stat)]; }
    void SetVisible(Data::StatType stat) { _visibleStats.set(static_cast<std::size_t>(stat)); }
    void SetAllVisible() { _visibleStats.set(); }

private:
    std::bitset<static_cast<std::size_t>(Data::StatType::MAX) + 1> _visibleStats;
};
extern const VisibilityConfig TrainSlugButtonConfig;      // what counts in a fight
extern const VisibilityConfig BuildSlugTowerButtonConfig; // the same
extern const VisibilityConfig ItemBadgeConfig;            // all that there are
} // namespace UIStats

namespace UIResistances
{
struct VisibilityConfig {
    bool ShowModifiers = true;
    bool ShowResistancesWithValueZero = false; // also kinds of damage that come through as they are
};
} // namespace UIResistances

// A sign, its name, and at the right a number in the colour of its change; a cell of a grid.
Text& AddUIStat(SceneObject& parent, std::string name, PicturePtr icon, const StatReading& reading);
// Without the name, one above the other or side by side: for the narrow face of a badge.
UIRect& AddUIPrimaryStat(SceneObject& parent, PicturePtr icon, const StatReading& reading);
UIRect& AddUINarrowStat(SceneObject& parent, PicturePtr icon, const StatReading& reading, float textSize);

// The stats on a card. One that lies open in a battle tells them again when they have changed.
class UIStatList final : public Component
{
public:
    const QvSim::DynamicStatBag* Stats = nullptr;            // set by the template, like the next one
    const UIStats::VisibilityConfig* VisibleStats = nullptr; // else all of them

    void RefreshStats();
};

// Adds a cell for each stat that there is, in the order in which players compare them; all of them, unless told.
void AddUIStats(SceneObject& grid, const QvSim::DynamicStatBag& stats,
                const UIStats::VisibilityConfig* visible = nullptr);
std::vector<std::pair<Data::StatType, StatReading>> ReadUIStats(const QvSim::DynamicStatBag& stats,
                                                                const UIStats::VisibilityConfig* visible);
// Adds a cell for each kind of damage of which more or less than all comes through; false when there is none.
bool AddUIResistances(SceneObject& grid, const QvSim::DynamicStatBag& stats,
                      const UIResistances::VisibilityConfig& config = {});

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
