/*
 * Adds an Open button to an error modal and remembers the address that the button leads to. Show
 * has to come before OpenUrl, which uses the address of the latest Show.
 */
#include "spare/look/UISimpleURLWindow.h"

#include "engine/input/OpenLink.h"
#include "engine/ui/Button.h"
#include "look/Build.h"
#include "look/windows/SimpleUIErrorModal.h"

void UISimpleURLWindow::Inject(Container&)
{
    OpenButton->OnPress.Subscribe([this] { OpenUrl(); });
}

void UISimpleURLWindow::Show(const std::string& title, const std::string& message, std::string url)
{
    _url = std::move(url);
    Message->Show(title, message);
}

void UISimpleURLWindow::OpenUrl()
{
    OpenLink(_url);
    Hide();
}

void UISimpleURLWindow::Hide()
{
    Message->Hide();
}

UISimpleURLWindow& AddUISimpleURLWindow(SceneObject& canvas)
{
    SimpleUIErrorModal& message = AddSimpleUIErrorModal(canvas);
    Button& open = AddButton(message.Object(), "Open", Plate::Blue, "Open", {});
    // Inject subscribes to OpenButton without checking it, so both pointers are set while the
    // component is being added.
    return message.Object().AddWith<UISimpleURLWindow>([&](UISimpleURLWindow& made) {
        made.Message = &message;
        made.OpenButton = &open;
    });
}
