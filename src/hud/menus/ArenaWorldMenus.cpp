#include "hud/menus/ArenaWorldMenus.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FixedSize.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/menus/ArenaUIDefenseTowerMenu.h"
#include "hud/menus/ArenaUINexusMenu.h"
#include "hud/menus/ArenaUIResourceGeyserMenu.h"
#include "hud/menus/ArenaUIResourcePatchMenu.h"
#include "hud/menus/ArenaUISlugUpgradeMenu.h"
#include "hud/menus/ArenaUITowerSwapMenu.h"
#include "hud/menus/ArenaUIWorldSpaceMenu.h"
#include "hud/menus/TapAnswer.h"
#include "hud/plates/HudHint.h"
#include "look/Build.h"
#include "sim/entities/BaseEntity.h"

static constexpr float BelowPrices = 30;

void ArenaWorldMenus::Inject(Container& services)
{
    _services = &services;
    _teams = &services.Get<ArenaTeamManager>();
    _hint = &services.Get<HudHint>();
    _isRaised = &services.Get<ReactiveProperty<bool>>("menu_raised");
    for (ArenaUIMenu* menu : Menus) {
        menu->OnRaised.Subscribe([this](ArenaUIMenu& raised) { Raised(raised); });
        menu->OnDismissed.Subscribe([this](ArenaUIMenu& dismissed) { Dismissed(dismissed); });
    }
}

void ArenaWorldMenus::Start()
{
    _services->Get<IWorldGestureInput>().AddHandler(*this);
}

void ArenaWorldMenus::LateUpdate()
{
    if (std::exchange(_wasTappedBeside, false))
        Hide();
}

void ArenaWorldMenus::OpenMenu(SceneObject& view, const QvSim::BaseEntity& tapped)
{
    _wasTappedBeside = false;
    for (ArenaUIMenu* menu : Menus)
        if (menu->Show(view, tapped.Ref))
            return;
    Hide();
    if (const ArenaPlayer* player = _teams->LocalPlayer.Value())
        _hint->Show(FindTapAnswer(tapped, *player, _services->Get<QvSim::SimWorld>()));
}

void ArenaWorldMenus::Raised(ArenaUIMenu& menu)
{
    ArenaUIMenu* before = std::exchange(_activeMenu, &menu);
    _hint->Hide(); // it was about something else
    _isRaised->Set(true);
    if (before && before != &menu)
        before->Hide();
}

void ArenaWorldMenus::Dismissed(const ArenaUIMenu& menu)
{
    if (_activeMenu != &menu)
        return;
    _activeMenu = nullptr;
    _isRaised->Set(false);
}

void ArenaWorldMenus::Hide()
{
    if (_activeMenu)
        _activeMenu->Hide();
}

std::optional<Rectangle> ArenaWorldMenus::CoveredArea() const
{
    return _activeMenu ? std::optional(PixelArea(_activeMenu->Rect())) : std::nullopt;
}

template <class Menu>
static ArenaUIMenu* AddMenu(SceneObject& canvas)
{
    SceneObject& options = AddColumn(canvas, "Menu", BelowPrices);
    options.Get<ColumnLayout>()->Align = Anchor::Upper;
    SceneObject& cards = AddRow(options, "Options", 6);
    SceneObject& line = AddPanel(options, "About", {}, Sheet::Dark);
    line.Add<FixedSize>(); // as its words need
    Text& about = AddWords(line, "Words", "", Look::SmallSize, Look::Paper);
    about.Shrinks = false;
    about.Rect().Fill(18, 18, 6, 2);
    options.Add<ArenaUIWorldSpaceMenu>();
    options.AddWith<Menu>([&](Menu& menu) {
        menu.Cards = &cards;
        menu.About = &about;
    });
    options.SetActive(false);
    return options.Get<Menu>();
}

ArenaWorldMenus& AddArenaWorldMenus(SceneObject& canvas)
{
    return canvas.AddWith<ArenaWorldMenus>([&canvas](ArenaWorldMenus& made) {
        made.Menus = {AddMenu<ArenaUIBuildMenu>(canvas),         AddMenu<ArenaUITowerSwapMenu>(canvas),
                      AddMenu<ArenaUISlugUpgradeMenu>(canvas),   AddMenu<ArenaUIDefenseTowerMenu>(canvas),
                      AddMenu<ArenaUINexusMenu>(canvas),         AddMenu<ArenaUIResourcePatchMenu>(canvas),
                      AddMenu<ArenaUIResourceGeyserMenu>(canvas)};
    });
}
