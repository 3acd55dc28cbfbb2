#include "look/windows/SimpleUIErrorModal.h"

#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/Layout.h"
#include "engine/ui/Calm.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/UIDismissableOverlayMarker.h"
#include "look/windows/UIWindow.h"

void SimpleUIErrorModal::Show(const std::string& title, const std::string& message)
{
    Window->SetTitle(title);
    Show(message);
}

void SimpleUIErrorModal::Show(const std::string& message)
{
    Message->Set(message);
    Overlay->RaiseOverlay();
    if (!Object().IsSwitchedOn())
        Window->Show(); // so that Escape closes it
    Calm::Await(Object());
    Layout::RebuildNow(Object()); // the window fits the message in this frame
}

void SimpleUIErrorModal::Hide()
{
    if (Object().IsSwitchedOn())
        Window->Dismiss();
}

SimpleUIErrorModal& AddSimpleUIErrorModal(SceneObject& canvas)
{
    UIWindow& window = AddUIWindow(canvas, "Message", "", {640, 300});
    SceneObject& object = window.Object();
    object.Add<FitContent>().Width = false;
    ColumnLayout& column = object.Add<ColumnLayout>();
    column.Padding = {48, 48, 72, 40};
    column.Spacing = 20;
    column.Align = Anchor::Upper;
    for (const auto& part : object.Children()) // what the window itself has keeps its place
        part->Add<FixedSize>().Ignored = true;
    Text& message = AddWords(object, "Text", "", 26);
    message.Shrinks = false;
    message.Object().Add<FixedSize>().Width = 540;

    SimpleUIErrorModal& modal = object.AddWith<SimpleUIErrorModal>([&](SimpleUIErrorModal& made) {
        made.Window = &window;
        made.Message = &message;
        made.Overlay = &object.AddWith<UIDismissableOverlayMarker>([](UIDismissableOverlayMarker& marker) {
            marker.DestroyOnDismiss = false;
            marker.SetDismissable(false); // nobody who taps on loses it unread
        });
    });
    object.SetActive(false);
    return modal;
}
