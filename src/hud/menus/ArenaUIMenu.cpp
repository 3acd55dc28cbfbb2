#include "hud/menus/ArenaUIMenu.h"

#include "base/Clock.h"
#include "base/Ease.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/GridLayout.h"
#include "engine/layout/Layout.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "hud/parts/HudParts.h"

namespace
{
constexpr Vector2 OptionSize{144, 196};
constexpr int OptionsInRow = 5;
constexpr float OpeningSeconds = 0.12f;
} // namespace

void ArenaUIMenu::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _isRaised = &services.Get<ReactiveProperty<bool>>("menu_raised");
}

void ArenaUIMenu::Open(SceneObject& building, float height, std::string title)
{
    for (std::size_t count = Options->Children().size(); count > 0; --count)
        Options->Children()[count - 1]->Destroy();
    Title->Set(std::move(title));
    _building = building;
    _height = height;
    _age = 0;
    Object().SetActive(true);
    _isRaised->Set(true);
}

void ArenaUIMenu::Offer(MenuOption option)
{
    Button& button = AddPlateButton(*Options, option.Name, option.Plate, [this, choose = std::move(option.Choose)] {
        Hide();
        choose();
    });
    SceneObject& content = *button.Object().Find("Content");
    AddPicture(content, "Picture", option.Picture, {}).Rect().Place(Anchor::Upper, {0, 2}, {80, 80});
    Text& label = AddWords(content, "Label", option.Label, 20, HudLook::Paper);
    label.Shrinks = option.Label.find(' ') == std::string::npos; // others may take two lines
    label.Rect().Place(Anchor::Lower, {0, option.Cost ? 40.0f : 18.0f}, {OptionSize.X - 16, 52});
    if (option.Cost)
        button.Object().AddWith<EnergyPrice>([&](EnergyPrice& price) {
            price.Amount = *option.Cost;
            price.Shown = &AddPriceChip(content, *option.Cost);
        });
}

void ArenaUIMenu::Hide()
{
    Object().SetActive(false);
    _isRaised->Set(false);
}

void ArenaUIMenu::LateUpdate()
{
    if (!_building || !_building->IsActive())
        return Hide();
    if (_age == 0)
        Layout::RebuildNow(Object());
    _age += Object().Services().Get<Clock>().UnscaledFrameTime();
    const float size = Lerp(0.8f, 1.0f, EaseOutSine(std::min(1.0f, _age / OpeningSeconds)));
    Object().SetLocalScale({size, size, 1});
    Place();
}

// Above the building or below it, wherever less is missing.
void ArenaUIMenu::Place()
{
    const UIRect& parent = *Object().Parent()->Rect();
    const Vector3 foot = _building->Position();
    const auto footSeen = _camera->WorldToScreen(foot);
    const auto topSeen = _camera->WorldToScreen(foot + Vector3{0, _height, 0});
    if (!footSeen || !topSeen)
        return;
    const Vector2 lower = ScreenToLocal(parent, *footSeen).value_or(Vector2());
    const Vector2 upper = ScreenToLocal(parent, *topSeen).value_or(Vector2());

    constexpr float Gap = 18;
    const Vector2 half = Rect().Size() / 2;
    // Energy and cards stay in view: they are what the choice depends on.
    const Rectangle all = parent.Area().Inset(HudLook::Margin);
    const Rectangle room{all.X, all.Y + HudLook::Card.Y, all.Width, all.Height - HudLook::Card.Y - HudLook::Thumb};
    const float above = upper.Y + Gap + half.Y;
    const float below = lower.Y - Gap * 2 - half.Y;
    const bool fitsAbove = above + half.Y - room.Top() <= std::max(0.0f, room.Y + half.Y - below);
    Vector2 middle{lower.X, fitsAbove ? above : below};
    middle.X = std::clamp(middle.X, room.X + half.X, std::max(room.X + half.X, room.Right() - half.X));
    middle.Y = std::clamp(middle.Y, room.Y + half.Y, std::max(room.Y + half.Y, room.Top() - half.Y));
    Object().SetLocalPosition({middle.X, middle.Y, 0});
}

SceneObject& AddArenaUIMenu(SceneObject& canvas)
{
    SceneObject& object = AddColumn(canvas, "Menu", 8);
    ColumnLayout& column = *object.Get<ColumnLayout>();
    column.Padding = {18, 18, 14, 22};
    column.Align = Anchor::Upper;
    Image& sheet = AddSheet(object, "Sheet", "Pictures/panels/panel");
    sheet.TakesHits = true; // what lies behind it is not meant
    sheet.Object().Add<FixedSize>().Ignored = true;
    Text& title = AddWords(object, "Title", "", 28);
    SceneObject& options = AddGrid(object, "Options", OptionSize, 8);
    options.Get<GridLayout>()->Columns = OptionsInRow;
    options.Add<FitContent>();

    object.AddWith<ArenaUIMenu>([&](ArenaUIMenu& menu) {
        menu.Title = &title;
        menu.Options = &options;
    });
    object.SetActive(false);
    return object;
}
