#include "data/maps/MapFiles.h"
#include "editor/bars/Bar.h"
#include "editor/map/MapEditorSession.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "look/assets/ArenaAssetLibrary.h"

namespace QvEd
{
void AddFileToolbar(SceneObject& screen)
{
    SceneObject& bar = AddBar(screen, "File", Anchor::UpperLeft, {12, -8}, BarShape::Row);
    auto& ui = bar.Services().Get<MapEditorUI>();
    const auto add = [&](const char* words, const char* picture, void (MapEditorUI::*action)()) {
        AddBarButton(bar, words, FindPicture(bar, picture), [&ui, action] { (ui.*action)(); });
    };
    add("New", "Pictures/editor/tool_new", &MapEditorUI::ShowNewMapWindow);
    add("Open", "Pictures/editor/tool_open", &MapEditorUI::ShowOpenMapWindow);
    add("Save", "Pictures/editor/tool_save", &MapEditorUI::Save);
}

// In the corner, where what the editor says and asks covers it.
void AddMapName(SceneObject& screen)
{
    SceneObject& plate = AddPanel(screen, "MapName", {}, Sheet::Dark);
    plate.Rect()->Place(Anchor::UpperRight, {-12, -52}, {300, 64});
    Text& name = AddWords(plate, "Name", "", Look::ButtonSize, Look::Paper);
    name.Rect().Fill(16, 16, 6, 0);
    const auto show = [&plate, &name](const std::string& path) {
        name.Set(MapFiles::NameOf(path));
        plate.SetActive(!path.empty());
    };
    screen.Services().Get<MapEditorSession>().Filepath().Subscribe(show).AddTo(name);
}

void AddToolToolbar(SceneObject& screen)
{
    Container& services = screen.Services();
    auto& tools = services.Get<MapEditorTools>();
    SceneObject& bar = AddBar(screen, "Tools", Anchor::UpperLeft, {340, -8}, BarShape::Row);
    AddChoice(bar, "Terrain", FindPicture(bar, "Pictures/editor/tool_terrain"), tools.ActiveTool,
              MapEditorTool::Terrain);
    AddChoice(bar, "Objects", services.Get<ArenaAssetLibrary>().Sites.TryGet("nexus", Color::Hex(0x3d7de0)),
              tools.ActiveTool, MapEditorTool::Objects);

    auto& undoManager = services.Get<MapEditorUndoManager>();
    Button& undo = AddBarButton(bar, "Undo", FindPicture(bar, "Pictures/editor/tool_undo"),
                                [&undoManager] { undoManager.Undo(); });
    undo.IsQuick = true;
    undo.SetInteractable(false);
    undoManager.OnHistoryChanged.Subscribe([&undo, &undoManager] { undo.SetInteractable(undoManager.CanUndo()); })
        .AddTo(undo);
}
} // namespace QvEd
