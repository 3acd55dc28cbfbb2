#include "look/windows/UIWindow.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/parts/HudParts.h"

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
    Object().SetActive(false);
    _modalUI->RemoveFromModalList(*this);
    OnDismissed.Publish();
}

void UIWindow::SetTitle(const std::string& title)
{
    TextTitle->Set(title);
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
        AddSheet(ribbon, "Sheet", "Pictures/panels/title");
        Text& words = AddWords(ribbon, "Title", std::move(title), 40, HudLook::Paper);
        words.Rect().Fill(24, 24, 6, 0);

        Button* close = nullptr;
        if (canClose) {
            close = &AddPlateButton(window, "Close", "button_red", {});
            close->Rect().SetAnchor(Anchor::UpperRight).SetAnchoredPosition({-12, -12});
            AddPicture(*close->Object().Find("Content"), "Picture", "Pictures/hud/close", {48, 48});
        }
        window.AddWith<UIWindow>([&](UIWindow& made) {
            made.TextTitle = &words;
            made.ButtonClose = close;
        });
    });
    return *object.Get<UIWindow>();
}
