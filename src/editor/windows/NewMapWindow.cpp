/*
 * Builds and runs the window that asks for a map's name and, for a new one, its size. Show sets it
 * up for one of the two purposes and remembers which; PressedCreate then hands the input to the
 * session, which either refuses with a reason or gives a path. After naming a map for saving,
 * control returns to MapEditorUI::Save.
 */
#include "editor/windows/NewMapWindow.h"

#include "editor/map/MapEditorSession.h"
#include "editor/windows/FileWindow.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"
#include "look/windows/UIWindow.h"

#include <charconv>

namespace QvEd
{
namespace
{
TextField& AddField(SceneObject& window, const std::string& label, Vector2 place, float width, const std::string& text)
{
    Text& words = AddWords(window, label + " label", label);
    words.Rect().Place(Anchor::UpperLeft, place - Vector2{0, 24}, {120, 36});
    words.Style.Alignment = TextAlignment::Left;
    TextField& field = AddTextField(window, label, "");
    field.Rect().Place(Anchor::UpperLeft, place + Vector2{130, 0}, {width, 84});
    field.SetQuietly(text);
    return field;
}

int ToNumber(const std::string& text) // 0 for what is none
{
    int number = 0;
    const char* end = text.data() + text.size();
    // The whole text must be read: "12a" stops at the a and gives 0. For empty text or a number
    // too large for int, from_chars leaves number at its 0.
    return std::from_chars(text.data(), end, number).ptr == end ? number : 0;
}
} // namespace

NewMapWindow& NewMapWindow::AddTo(SceneObject& screen)
{
    SceneObject& window = AddFileWindow(screen, "NewMap", "New map", 500).Object();
    return window.AddWith<NewMapWindow>([&window](NewMapWindow& made) {
        made._inputFilename = &AddField(window, "Name", {40, -60}, 430, "");
        // A parent of its own for both size fields, so that Show can switch them together.
        made._size = &window.AddChild("Size");
        made._size->Rect()->Fill();
        made._inputWidth = &AddField(*made._size, "Width", {40, -160}, 130, "50");
        made._inputDepth = &AddField(*made._size, "Depth", {340, -160}, 130, "30");
        made._inputWidth->WholeNumbersOnly = made._inputDepth->WholeNumbersOnly = true;
        made._message = &AddFileMessage(window);
        Button& create = AddButton(window, "Create", Plate::Green, {"Create", "Pictures/hud/check"},
                                   [&made] { made.PressedCreate(); });
        create.Rect().Place(Anchor::Lower, {0, 32}, {300, Look::Thumb});
        // Enter in the name field goes through the button, so both ways end in PressedCreate.
        made._inputFilename->OnEntered.Subscribe([&create] { create.Press(); });
        made._textCreate = create.Content->GetBelow<Text>(true);
    });
}

void NewMapWindow::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _ui = &services.Get<MapEditorUI>();
}

void NewMapWindow::Show(For what)
{
    _for = what;
    _size->SetActive(what == For::NewMap);
    Object().Get<UIWindow>()->SetTitle(what == For::NewMap ? "New map" : "Save map");
    _textCreate->Set(what == For::NewMap ? "Create" : "Save");
    // Takes away a refusal from the last visit.
    _message->Set("");
    if (what == For::NewMap)
        WarnOfUnsavedChanges(*_message, *_session);
    OpenFileWindow(Object());
    _inputFilename->Focus();
}

void NewMapWindow::PressedCreate()
{
    const std::string& name = _inputFilename->Get();
    // Read for both purposes, but used for a new map alone.
    const int width = ToNumber(_inputWidth->Get()), depth = ToNumber(_inputDepth->Get());
    const Result<std::string> path =
        _for == For::Saving ? _session->TryNameMap(name) : _session->TryCreateNewMap(name, width, depth);
    // Returns before the name is cleared and the window dismissed, so the input can be corrected.
    if (!path)
        return TellRefusal(*_message, path.Why());
    _inputFilename->SetQuietly("");
    Object().Get<UIWindow>()->Dismiss();
    // The map has a name now, so the Save that led here is run once more.
    if (_for == For::Saving)
        _ui->Save();
}
} // namespace QvEd
