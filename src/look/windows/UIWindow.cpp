#include "look/windows/UIWindow.h"

#include "engine/container/Container.h"
#include "engine/ui/AfterImage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Calm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "look/windows/DismissableOverlayManager.h"

void UIWindow::Inject(Container& services)
{
    _modalUI = &services.Get<ModalUI>();
    if (ButtonClose)
        ButtonClose->OnPress.Subscribe([this] { DismissModal(); });
}

void UIWindow::Show()
{
    Object().SetActive(true);
    _modalUI->AddToModalList(*this);
}

void UIWindow::DismissModal()
{
    if (MayDismissModal())
        Dismiss();
    else
        OnKept.Publish();
}

void UIWindow::Dismiss()
{
    if (!MayClose)
        return OnKept.Publish();
    LeaveAfterImage(Object());
    Object().SetActive(false);
    _modalUI->RemoveFromModalList(*this);
    OnDismissed.Publish();
}

bool UIWindow::MayDismissModal() const
{
    return MayClose && !Calm::IsAwaited(Object());
}

void UIWindow::SetTitle(const std::string& title)
{
    TextTitle->Set(title);
    FitRibbon();
}

void UIWindow::FitRibbon()
{
    constexpr float least = 240, margins = 96, besides = 180; // for the button that closes it
    const float widest = std::max(least, Rect().Size().X - besides);
    TextTitle->Object().Parent()->Rect()->SetWidth(std::clamp(TextTitle->PreferredSize(0) + margins, least, widest));
}

// One that was shown twice stands there twice.
void UIWindow::OnDestroy()
{
    for (int count = _modalUI->ModalCount(); count > 0; --count)
        _modalUI->RemoveFromModalList(*this);
}

UIWindow& AddUIWindow(SceneObject& parent, std::string name, std::string title, Vector2 size, bool canClose)
{
    SceneObject& object = parent.AddChild(std::move(name), [&](SceneObject& window) {
        window.Rect()->Place(Anchor::Center, {0, -10}, size);
        AddSheet(window, "Sheet", "Pictures/panels/panel").TakesHits = true;

        SceneObject& ribbon = window.AddChild("Ribbon");
        ribbon.Rect()->SetAnchor(Anchor::Upper).SetSizeDelta({size.X * 0.72f, 84});
        AddSheet(ribbon, "Sheet", "Pictures/panels/title_dusk").TakesHits = true; // half of it lies beside the window
        Text& words = AddWords(ribbon, "Title", std::move(title), 40, Look::Paper);
        words.Rect().Fill(24, 24, 6, 0);

        Button* close = nullptr;
        if (canClose) {
            close = &AddCloseButton(window);
        }
        window.Add<Entrance>();
        window.AddWith<UIWindow>([&](UIWindow& made) {
            made.TextTitle = &words;
            made.ButtonClose = close;
        });
    });
    return *object.Get<UIWindow>();
}

UIWindow& OpenWindow(const SceneObject& near, std::string name, std::string title, Vector2 size, bool canClose)
{
    auto& overlays = near.Services().Get<DismissableOverlayManager>();
    UIWindow& window = AddUIWindow(overlays.Object(), std::move(name), std::move(title), size, canClose);
    overlays.RaiseOverlay(window.Object());
    window.Show();
    return window;
}
