/*
 * Lets the user pick a saved map and has the session load it. Show fills _paths and the dropdown
 * side by side, so the index chosen there leads PressedOpen to the path.
 */
#include "editor/windows/OpenMapWindow.h"

#include "data/maps/MapFiles.h"
#include "editor/map/MapEditorSession.h"
#include "editor/windows/FileWindow.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/widgets/Dropdown.h"
#include "look/windows/UIWindow.h"

namespace QvEd
{
OpenMapWindow& OpenMapWindow::AddTo(SceneObject& screen)
{
    SceneObject& window = AddFileWindow(screen, "OpenMap", "Open a map", 420).Object();
    return window.AddWith<OpenMapWindow>([&window](OpenMapWindow& made) {
        made._dropdown = &AddDropdown(window, "Maps", {});
        made._dropdown->Rect().Place(Anchor::Upper, {0, -72}, {560, Look::Thumb});
        made._message = &AddFileMessage(window);
        made._buttonOpen =
            &AddButton(window, "Open", Plate::Green, {"Open", "Pictures/hud/check"}, [&made] { made.PressedOpen(); });
        made._buttonOpen->Rect().Place(Anchor::Lower, {0, 32}, {300, Look::Thumb});
    });
}

void OpenMapWindow::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
}

void OpenMapWindow::Show()
{
    // Read anew at each Show, so maps saved since the last one appear too.
    _paths = MapFiles::List();
    _dropdown->Clear();
    for (const std::string& path : _paths)
        _dropdown->Add(MapFiles::NameOf(path));
    // PressedOpen needs at least one path to index, so the button must be off while there is none.
    _buttonOpen->SetInteractable(!_paths.empty());
    WarnOfUnsavedChanges(*_message, *_session);
    // Set after the warning, so that this text is the one that stays.
    if (_paths.empty())
        _message->Set("No map has been saved yet.");
    OpenFileWindow(Object());
}

void OpenMapWindow::PressedOpen()
{
    const Result<std::string> opened = _session->TryLoadMapPath(_paths[std::size_t(_dropdown->Get())]);
    // A refusal leaves the window open for another choice.
    if (!opened)
        return TellRefusal(*_message, opened.Why());
    Object().Get<UIWindow>()->Dismiss();
}
} // namespace QvEd
