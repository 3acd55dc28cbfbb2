#include "menus/navigation/NavBar.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/windows/ModalUI.h"
#include "menus/navigation/NavPanel.h"
#include "menus/navigation/NavPanelManager.h"

#include <algorithm>

void NavBar::Inject(Container& services)
{
    services.Get<NavPanelManager>().ActivePanel().Subscribe([this](NavPanel* panel) { Show(panel); }).AddTo(*this);
}

void NavBar::Show(const NavPanel* panel)
{
    ShowTitle(panel);
    if (panel)
        Buttons->Rect()->SetAnchoredPosition({panel->ButtonsLeft, Look::Margin});
}

// As wide as its words.
void NavBar::ShowTitle(const NavPanel* panel)
{
    if (_title)
        _title->Destroy();
    _title = nullptr;
    if (!panel || !panel->ShowTab || panel->Title.empty())
        return;
    _title = &AddRibbon(Object(), "Title", panel->Title, panel->Subtitle, panel->TitleRibbon);
    const float width = std::clamp(_title->Find("Title")->Get<Text>()->PreferredSize(0) + 60, 220.0f, 520.0f);
    _title->Rect()->Place(Anchor::UpperLeft, {panel->TitleLeft, -Look::Margin}, {width, Look::TopRow});
}

void NavBarButton::Inject(Container& services)
{
    auto& manager = services.Get<NavPanelManager>();
    manager.ActivePanel().Subscribe([this, &manager](NavPanel*) { Object().SetActive(IsDue(manager)); }).AddTo(*this);
    MyButton->OnPress.Subscribe([this] { MyPanel->Show(); });
}

bool NavBarButton::IsDue(const NavPanelManager& manager) const
{
    const NavPanel* active = manager.GetActivePanel();
    if (!active)
        return EnableIfNoPanel;
    return active != MyPanel && std::ranges::find(active->ConnectedPanels, MyPanel) != active->ConnectedPanels.end();
}

void NavBackButton::Inject(Container& services)
{
    auto& manager = services.Get<NavPanelManager>();
    auto& modals = services.Get<ModalUI>();
    // At the main screen its place is taken; there a window is closed by its own button, or a tap beside it.
    const auto refresh = [this, &manager, &modals] {
        Object().SetActive(manager.CanGoBack() || (!manager.AtRoot() && modals.ModalCount() > 0));
    };
    manager.ActivePanel()
        .Subscribe([this, refresh](const NavPanel* panel) {
            _blocking.Dispose();
            if (panel)
                _blocking = panel->BlockBackButton().Subscribe(refresh);
        })
        .AddTo(*this);
    modals.ModalCountObservable().Subscribe(refresh).AddTo(*this);
    MyButton->OnPress.Subscribe([&manager, &modals] {
        if (modals.ModalCount() > 0)
            modals.RemoveTopModal();
        else
            manager.PullActivePanel();
    });
}

NavBar& AddNavBar(SceneObject& canvas)
{
    SceneObject& made = AddSafeArea(canvas).AddChild("NavBar", [](SceneObject& object) {
        object.Rect()->Fill();
        auto& bar = object.Add<NavBar>();
        bar.Buttons = &AddRow(object, "Buttons");
        bar.Buttons->Rect()->SetAnchor(Anchor::LowerLeft).SetPivot(Anchor::LowerLeft);
        Button& back = AddBackButton(object);
        back.Object().Add<NavBackButton>().MyButton = &back;
    });
    return *made.Get<NavBar>();
}

Button& AddNavBarButton(NavBar& bar, const char* name, const char* picture, float width, NavPanel& panel)
{
    Button& button = AddEmptyButton(*bar.Buttons, name, Plate::Blue);
    FixSize(button, width, 96);
    AddPicture(*button.Content, "Picture", picture, {}).Rect().Place(Anchor::Upper, {0, 3}, {46, 46});
    AddWords(*button.Content, "Text", name, 22).Rect().Place(Anchor::Lower, {0, -4}, {width - 16, 30});
    button.Object().AddWith<NavBarButton>([&](NavBarButton& made) {
        made.MyPanel = &panel;
        made.MyButton = &button;
    });
    return button;
}
