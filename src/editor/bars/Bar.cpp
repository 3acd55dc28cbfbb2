#include "editor/bars/Bar.h"

#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/GridLayout.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace QvEd
{
namespace
{
constexpr float Height = 92;
constexpr float LeastWidth = 92;
constexpr float Spacing = 8;
constexpr Padding Around{8, 8, 8, 10};
constexpr Vector2 WideCell{162, Height};
} // namespace

SceneObject& AddBar(SceneObject& screen, std::string name, Vector2 corner, Vector2 position, BarShape shape)
{
    SceneObject& bar = AddPanel(screen, std::move(name), {100, 100}, Sheet::Dark);
    bar.Rect()->Place(corner, position, {100, 100});
    if (shape == BarShape::TwoColumns) {
        auto& grid = bar.Add<GridLayout>();
        grid.CellSize = WideCell;
        grid.Spacing = {Spacing, Spacing};
        grid.Columns = 2;
        grid.Padding = Around;
    } else {
        LineLayout& line = shape == BarShape::Row ? static_cast<LineLayout&>(bar.Add<RowLayout>())
                                                  : static_cast<LineLayout&>(bar.Add<ColumnLayout>());
        line.Spacing = Spacing;
        line.Stretch = true;
        line.Padding = Around;
    }
    bar.Add<FitContent>();
    return bar;
}

Button& AddBarButton(SceneObject& bar, const std::string& words, PicturePtr picture, std::function<void()> onPress)
{
    constexpr float widthOfLetter = 12.4f, margins = 42;
    Button& button = AddEmptyButton(bar, words, Plate::Paper, std::move(onPress));
    button.Rect().SetSizeDelta({std::max(LeastWidth, float(words.size()) * widthOfLetter + margins), Height});
    Text& text = AddWords(*button.Content, "Text", words, Look::SmallSize);
    text.Rect().SetAnchors({0, 0}, {1, 0}).SetPivot(Anchor::Lower).SetAnchoredPosition({0, -5}).SetSizeDelta({4, 26});
    if (picture)
        AddPicture(*button.Content, "Picture", std::move(picture), {}).Rect().Place(Anchor::Upper, {0, 2}, {44, 44});
    else
        text.Rect().Fill(-4, -4, 0, 0);
    return button;
}

void ShowChosen(Button& button, bool isChosen)
{
    ChangePlate(button, isChosen ? Plate::Yellow : Plate::Paper);
}

void ShowWhile(SceneObject& object, const MapEditorTools& tools, std::function<bool()> rule)
{
    const auto follow = [&](const auto&... properties) {
        (properties.Subscribe([&object, rule](const auto&) { object.SetActive(rule()); }).AddTo(*object.Rect()), ...);
    };
    follow(tools.ActiveTool, tools.ActiveObjectTool, tools.ActiveTeam, tools.ActiveObject);
}
} // namespace QvEd
