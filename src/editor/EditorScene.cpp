#include "editor/EditorScene.h"

#include "data/maps/MapFiles.h"
#include "editor/bars/Bar.h"
#include "editor/input/MapEditorInputHandler.h"
#include "editor/input/MapRaycaster.h"
#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorEnvironmentProvider.h"
#include "editor/map/MapEditorSession.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/tools/ObjectPlacer.h"
#include "editor/tools/TerrainPainter.h"
#include "editor/view/GridDrawer.h"
#include "editor/view/MapDrawer.h"
#include "editor/view/MapObjectFactory.h"
#include "editor/view/MapProblemMarks.h"
#include "editor/view/TileHighlighter.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIEscapeController.h"

using namespace QvEd;

namespace
{
class NoWayBack final : public IBackNavigation
{
public:
    bool CanGoBack() const override { return false; }
    void GoBack() override {}
};

void BindMap(Container& editor)
{
    std::vector<std::string> mapsOfTheGame;
    for (const Catalogue::Entry* map : editor.Get<Assets>().Locations("JsonMaps", Catalogue::Kind::Text))
        mapsOfTheGame.push_back(MapFiles::NameOf(map->Address));
    editor.Bind<MapEditorSession>().Value(std::move(mapsOfTheGame));
    editor.Bind<MapEditorUndoManager>().Value(editor.Get<MapEditorSession>());
    editor.Bind<MapEditorEnvironmentProvider>().Value(editor.Get<ArenaAssetLibrary>().ArenaEnvironments,
                                                      editor.Get<Assets>());
    editor.Bind<MapEditorTools>().Value();
    editor.Bind<MapRaycaster>();
}

void AddWorld(Scene& scene)
{
    Container& editor = scene.Services();
    Camera& camera = scene.AddObject("Camera").Add<Camera>();
    camera.FieldOfView = 10; // the battle's
    editor.Bind<Camera>().Instance(camera);

    SceneObject& map = scene.AddObject("Map");
    map.AddChild("Terrain").Add<MapDrawer>();
    map.AddChild("Grid").Add<GridDrawer>();
    map.AddChild("Objects").Add<MapObjectFactory>();
    editor.Bind<MapProblemMarks>().Instance(map.AddChild("Problems").Add<MapProblemMarks>());
    editor.Bind<TileHighlighter>().Instance(TileHighlighter::AddTo(map, Look::Gold));
}

// What lies under the bars comes first.
void AddScreen(Scene& scene)
{
    Container& editor = scene.Services();
    editor.Bind<ModalUI>();
    editor.Bind<NoWayBack, IBackNavigation>().Value();
    SceneObject& canvas = AddScreenCanvas(scene, "Editor").Object();
    editor.Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
    canvas.Add<UIEscapeController>();

    SceneObject& view = canvas.AddChild("MapView");
    view.Rect()->Fill();
    view.Add<Image>().Tint = Colors::Clear;
    editor.Bind<MapTouchCatcher>().Instance(view.Add<MapTouchCatcher>());

    SceneObject& screen = AddSafeArea(canvas);
    editor.Bind<MapEditorUI>().Instance(screen.Add<MapEditorUI>());
    for (const auto add :
         {AddFileToolbar, AddMapName, AddToolToolbar, AddTerrainToolbar, AddEnvironmentToolbar, AddHeightSliderToolbar,
          AddObjectToolToolbar, AddTeamToolbar, AddObjectPickerToolbar, AddResourcePatchToolbar, AddObjectPropToolbar})
        add(screen);
}
} // namespace

void BuildEditorScene(Scene& scene)
{
    BindMap(scene.Services());
    AddWorld(scene);
    SceneObject& tools = scene.AddObject("Hand");
    // Before the tools: it sees what there was before a press.
    scene.Services().Bind<MapEditorInputHandler>().Instance(tools.Add<MapEditorInputHandler>());
    AddScreen(scene);
    tools.Add<TerrainPainter>();
    tools.Add<ObjectPlacer>();
}
