#include "menus/navigation/NavPanel.h"

#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "look/motion/UIAnimators.h"
#include "menus/navigation/NavPanelManager.h"

void NavPanel::Inject(Container& services)
{
    _manager = &services.Get<NavPanelManager>();
}

void NavPanel::Show()
{
    _manager->PushActiveNavPanel(*this);
}

void NavPanel::Leave()
{
    if (_manager->GetActivePanel() == this)
        _manager->PullActivePanel();
}

void NavPanel::SetPicture(PicturePtr picture)
{
    Background->Object().SetActive(picture != nullptr);
    Background->Picture = std::move(picture);
}

// From the left edge on, however wide the screen is.
void NavPanel::Update()
{
    if (!Background->Picture)
        return;
    const Vector2 screen = Rect().Size(), size = Background->Picture->Size();
    Background->Rect().SetSize(size * std::max(screen.X / size.X, screen.Y / size.Y));
}

void NavPanel::Activate()
{
    Object().SetActive(true);
    OnActivated.Publish();
}

void NavPanel::Hide()
{
    Object().SetActive(false);
}

void NavPanel::Deactivate()
{
    Object().SetActive(false);
    OnDeactivated.Publish();
}

NavPanel& AddNavPanel(SceneObject& canvas, std::string name, std::string title)
{
    SceneObject& made = canvas.AddChild(std::move(name), [&](SceneObject& screen) {
        screen.Rect()->Fill();
        auto& panel = screen.Add<NavPanel>();
        panel.Title = std::move(title);
        AddSea(screen);
        panel.Background = &AddPicture(screen, "Background", PicturePtr(), {});
        panel.Background->Rect().Place(Anchor::Left, {}, {});
        panel.Background->Object().SetActive(false);
        panel.Content = &AddSafeArea(screen);
        AddScreenEntrance(*panel.Content);
        screen.SetActive(false);
    });
    return *made.Get<NavPanel>();
}
