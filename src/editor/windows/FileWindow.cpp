/*
 * Common parts of the windows that replace the map. A window is built once, hidden, and shown by
 * OpenFileWindow whenever it is needed. Its one message serves both for the warning about unsaved
 * changes and for the reason of a refusal.
 */
#include "editor/windows/FileWindow.h"

#include "editor/map/MapEditorSession.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/UIDismissableOverlayMarker.h"
#include "look/windows/UIWindow.h"

namespace QvEd
{
UIWindow& AddFileWindow(SceneObject& screen, std::string name, std::string title, float height)
{
    UIWindow& window = AddUIWindow(screen, std::move(name), std::move(title), {640, height});
    // Dismissing must not destroy the window, since the same object is opened again later.
    window.Object().AddWith<UIDismissableOverlayMarker>(
        [](UIDismissableOverlayMarker& marker) { marker.DestroyOnDismiss = false; });
    window.Object().SetActive(false);
    return window;
}

Text& AddFileMessage(SceneObject& window)
{
    Text& message = AddParagraph(window, "Message", "", 560, Look::SmallSize);
    message.Rect().Place(Anchor::Lower, {0, 136}, {560, 56});
    return message;
}

void WarnOfUnsavedChanges(Text& message, const MapEditorSession& session)
{
    // Set each time, as an earlier refusal may have left its own colour. Without unsaved changes
    // the text is emptied, which also removes an old refusal.
    message.Style.Color = Look::QuietInk;
    message.Set(
        session.HasUnsavedChanges() ? "The map on the screen has changes that are not saved. They would be lost." : "");
}

void TellRefusal(Text& message, const std::string& why)
{
    message.Style.Color = Look::Worse;
    message.Set(why);
}

void OpenFileWindow(SceneObject& window)
{
    // Expects a window from AddFileWindow: both components are used without a check.
    window.Get<UIDismissableOverlayMarker>()->RaiseOverlay();
    window.Get<UIWindow>()->Show();
}
} // namespace QvEd
