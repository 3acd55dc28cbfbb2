#include "menus/items/UIItemGridRibbon.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/widgets/UICheckboxButton.h"

namespace
{
const char* SignOf(const ItemFilter& filter)
{
    return filter.BestFirst ? "Pictures/hud/arrow_down" : "Pictures/hud/arrow_up";
}
} // namespace

void UIItemGridRibbon::PressedSortUpDown()
{
    Filter.BestFirst = !Filter.BestFirst;
    SortIcon->Picture = FindPicture(Object(), SignOf(Filter));
    OnSortDirectionChanged.Publish(Filter.BestFirst ? SortDirection::Descending : SortDirection::Ascending);
    OnSettingChanged.Publish();
}

UIItemGridRibbon& AddUIItemGridRibbon(SceneObject& parent, const ItemFilter& first)
{
    SceneObject& made = parent.AddChild("Ribbon", [&](SceneObject& object) {
        object.Rect()->SetSizeDelta({UIItemGridRibbon::Width, Look::Thumb});
        auto& ribbon = object.Add<UIItemGridRibbon>();
        ribbon.Filter = first;
        const auto addSetting = [&](const char* words, bool ItemFilter::* setting, Event<bool>& changed, float left,
                                    float width) {
            UICheckboxButton& checkbox = AddCheckbox(
                object, words, first.*setting,
                [&ribbon, &changed, setting](bool isChecked) {
                    ribbon.Filter.*setting = isChecked;
                    changed.Publish(isChecked);
                    ribbon.OnSettingChanged.Publish();
                },
                Look::Paper);
            checkbox.Rect().Place(Anchor::Left, {left, 0}, {width, Look::Thumb});
            checkbox.Object().Find("Text")->Get<Text>()->Style.Size = Look::SmallSize;
        };
        SceneObject& plate = AddPanel(object, "Plate", {}, Sheet::Dark);
        plate.Rect()->Place(Anchor::Left, {}, {UIItemGridRibbon::Width - Look::Thumb - 8, Look::Thumb});
        addSetting("My level", &ItemFilter::HideUnusable, ribbon.OnHideUnusableChanged, 5, 174);
        addSetting("Best", &ItemFilter::HideSimilar, ribbon.OnHideSimilarChanged, 185, 126);
        Button& sort =
            AddButton(object, "Sort", Plate::Blue, {"", SignOf(first)}, [&ribbon] { ribbon.PressedSortUpDown(); });
        sort.Rect().Place(Anchor::Right, {}, {Look::Thumb, Look::Thumb});
        ribbon.SortIcon = sort.Content->GetBelow<Image>(true);
    });
    return *made.Get<UIItemGridRibbon>();
}
