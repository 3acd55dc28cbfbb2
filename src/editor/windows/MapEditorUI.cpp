/*
 * Joins the editor's windows, its notice and its session. Start builds the windows and listens to
 * the problem check and to map changes; what there is to say goes to the one notice, where a later
 * message replaces an earlier one. Save goes through the session, then the check, then the notice,
 * with a detour through the name window for a map without a path. Update keeps unsaved changes at
 * intervals, makes room for the object window and handles undo.
 */
#include "editor/windows/MapEditorUI.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "data/maps/MapFiles.h"
#include "editor/input/MapEditorInputHandler.h"
#include "editor/map/MapAdvice.h"
#include "editor/map/MapEditorSession.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/view/MapProblemMarks.h"
#include "editor/windows/MapEditorNotice.h"
#include "editor/windows/NewMapWindow.h"
#include "editor/windows/OpenMapWindow.h"
#include "editor/windows/UIMapObjectDataEditor.h"
#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Screen.h"
#include "engine/loop/LastCalls.h"
#include "engine/ui/UIRect.h"
#include "stage/ground/TileHelper.h"

namespace QvEd
{
static constexpr double SecondsBetweenKeeping = 4;

void MapEditorUI::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _undoManager = &services.Get<MapEditorUndoManager>();
    _view = &services.Get<MapEditorInputHandler>();
    _keyboard = &services.Get<Keyboard>();
    _clock = &services.Get<Clock>();
    _library = &services.Get<Data::QvDataLibrary>();
    _problems = &services.Get<MapProblemMarks>();
    services.Get<LastCalls>().OnQuit.Subscribe([this] { _session->KeepUnsavedChanges(); }).AddTo(*this);
    const auto keepWhenAway = [this](bool isAway) { // a phone may end the game then, without a word
        if (isAway)
            _session->KeepUnsavedChanges();
    };
    services.Get<Screen>().OnPause.Subscribe(keepWhenAway).AddTo(*this);
}

void MapEditorUI::Start()
{
    _objectEditorWindow = &UIMapObjectDataEditor::AddTo(Object());
    _notice = &MapEditorNotice::AddTo(Object());
    _newMapWindow = &NewMapWindow::AddTo(Object());
    _openMapWindow = &OpenMapWindow::AddTo(Object());
    _problems->OnCheckedAgain
        .Subscribe([this] {
            if (_problems->Problems().empty())
                Tell("Now this map can be played.");
            else
                TellProblems("This map can't be played yet: ");
        })
        .AddTo(*this);
    // A change to the map makes the last message out of date, trouble included.
    _session->OnMapChanged.Subscribe([this] { _notice->Hide(); }).AddTo(*this);
    if (_session->HasUnsavedChanges()) {
        const std::string name = MapFiles::NameOf(_session->Filepath().Value());
        Tell(Format("Here is {0} again, with the changes that were not saved.", name.empty() ? "your map" : name));
    }
}

void MapEditorUI::ShowNewMapWindow()
{
    _newMapWindow->Show(NewMapWindow::For::NewMap);
}

void MapEditorUI::ShowOpenMapWindow()
{
    _openMapWindow->Show();
}

void MapEditorUI::ShowObjectDataEditorWindow(MapObjectBase& object)
{
    constexpr float room = 110; // between the object and the window
    _objectEditorWindow->Populate(object);
    const float right = Object().ToWorld().Point(Rect().Area().Upper()).X;
    // The size is in the units of this screen and the scale turns it into world units: a window
    // 540 wide makes 650 with the room, and at a scale of 0.01 that is 6.5.
    const float covered = (_objectEditorWindow->Rect().Size().X + room) * Object().Scale().X;
    _view->KeepLeftOf(right - covered, TileHelper::CenterOfTile(object.Coord()));
}

bool MapEditorUI::IsEditingObject() const
{
    return _objectEditorWindow->Object().IsActive();
}

void MapEditorUI::Tell(const std::string& words)
{
    _notice->Show(words, MapEditorNotice::Kind::News);
}

void MapEditorUI::Save()
{
    // Without a path there is nowhere to write. The window asks for a name and then calls Save
    // again.
    if (_session->Filepath().Value().empty())
        return _newMapWindow->Show(NewMapWindow::For::Saving);
    Log::Information(Format("Saving {0}...", _session->Filepath().Value()));
    const Result<std::string> saved = _session->Save();
    if (!saved)
        return _notice->Show(saved.Why(), MapEditorNotice::Kind::Trouble);
    const std::string name = MapFiles::NameOf(*saved);
    // The file is already written here; a map that can't be played is saved all the same.
    if (_problems->Check().empty())
        Tell(Format("{0} is saved.", name) + AdviseOn(_session->Map().Document(), *_library));
    else
        TellProblems(Format("{0} is saved, but can't be played yet: ", name));
}

void MapEditorUI::TellProblems(const std::string& before)
{
    // front() needs at least one problem, so the callers test for an empty list first. With three
    // problems the text shows the first and adds "And 2 more."
    const std::vector<MapProblem>& problems = _problems->Problems();
    const std::string more = problems.size() > 1 ? Format(" And {0} more.", problems.size() - 1) : "";
    _notice->Show(before + problems.front().What + more, MapEditorNotice::Kind::Trouble);
}

void MapEditorUI::Update()
{
    if (_clock->RealTime() > _lastKept + SecondsBetweenKeeping) { // a crash or an empty battery comes unasked
        // exchange hands back the former result, so the warning comes on the step from success to
        // failure and isn't repeated at the next tries. A success in between arms it again.
        const bool couldKeep = std::exchange(_canKeep, _session->KeepUnsavedChanges());
        if (couldKeep && !_canKeep)
            _notice->Show("Your changes can't be written to the disk. Is it full? They end with the game.",
                          MapEditorNotice::Kind::Trouble);
        _lastKept = _clock->RealTime();
    }
    _notice->MakeRoom(IsEditingObject() ? _objectEditorWindow->Rect().Size().X : 0);
    // While one of these windows is open Z is left alone, as it may be a letter of the name being
    // typed.
    const bool isAsking = _newMapWindow->Object().IsActive() || _openMapWindow->Object().IsActive();
    if (_keyboard->WentDown(Key::Z) && !isAsking)
        _undoManager->Undo();
}
} // namespace QvEd
