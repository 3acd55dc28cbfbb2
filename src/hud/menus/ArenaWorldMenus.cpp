#include "hud/menus/ArenaWorldMenus.h"

#include "arena/battle/ArenaObservables.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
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

void ArenaWorldMenus::Inject(Container& services)
{
    _gestures = &services.Get<IWorldGestureInput>();
    _battleState = &services.Get<IReadOnlyArenaObservables>();
    _world = &services.Get<QvSim::SimWorld>();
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
    _gestures->AddHandler(*this);
}

// Who taps a building twice in haste wants its menu: the second tap must not close what the first has opened.
void ArenaWorldMenus::OnTapGesture(const WorldGestureTap& tap)
{
    _wasTappedBeside = !tap.IsSecond;
}

void ArenaWorldMenus::LateUpdate()
{
    if (std::exchange(_wasTappedBeside, false))
        Hide();
}

void ArenaWorldMenus::OpenMenu(SceneObject& view, const QvSim::BaseEntity& tapped)
{
    _wasTappedBeside = false;
    if (_battleState->IsGameOver().Value())
        return; // a nexus falls, and nobody builds any more
    for (ArenaUIMenu* menu : Menus)
        if (menu->Show(view, tapped.Ref))
            return;
    Hide();
    if (const ArenaPlayer* player = _teams->LocalPlayer.Value())
        _hint->Show(FindTapAnswer(tapped, *player, *_world));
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

// A sign alone, behind the line; all of the corner can be pressed.
static ArenaUIShowCardButton& AddShowCard(SceneObject& bubble)
{
    SceneObject& corner = bubble.AddChild("ShowCard");
    corner.Rect()->Place(Anchor::UpperRight, {18, 36}, {Look::Thumb, Look::Thumb});
    corner.Add<Image>().Tint = Colors::Clear;
    corner.Add<Button>().OnPress.Subscribe([&corner] { PlaySound(corner, "click"); });
    AddPicture(corner, "Sign", "Pictures/hud/help", {44, 44}).Rect().SetAnchoredPosition({-2, -14});
    return corner.Add<ArenaUIShowCardButton>();
}

template <class Menu>
static ArenaUIMenu* AddMenu(SceneObject& canvas)
{
    SceneObject& bubble = AddPanel(canvas, "Menu", {}, Sheet::Dark);
    Image& tail = AddPicture(bubble, "Tail", "Pictures/panels/tail_dark", {48, 32});
    tail.KeepsAspect = false;
    Text& about = AddWords(bubble, "About", "", 22, Look::Paper);
    about.Rect()
        .SetPivot(Anchor::Upper)
        .SetAnchors({0, 1}, {1, 1})
        .SetAnchoredPosition({0, -12})
        .SetSizeDelta({-28, 32});
    SceneObject& cards = bubble.AddChild("Options");
    cards.Rect()->Fill();
    ArenaUIShowCardButton& showCard = AddShowCard(bubble);
    bubble.AddWith<ArenaUIWorldSpaceMenu>([&](ArenaUIWorldSpaceMenu& made) { made.Tail = &tail.Object(); });
    bubble.AddWith<Menu>([&](Menu& menu) {
        menu.Cards = &cards;
        menu.About = &about;
        menu.ShowCard = &showCard;
    });
    bubble.SetActive(false);
    return bubble.Get<Menu>();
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
