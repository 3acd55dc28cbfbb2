#pragma once
#include "base/TestFolder.h"
#include "data/QvDataLibrary.h"
#include "editor/EditorScene.h"
#include "editor/map/MapEditorSession.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "stage/ground/TileHelper.h"

// The editor in a window that nobody sees, with a folder of its own for maps, and a designer.
struct TestEditor {
    explicit TestEditor(int width = 1280, int height = 720) : Engine(TestOptions(width, height))
    {
        Engine.DrawsFrames = false;
        Engine.Services.Bind<ArenaAssetLibrary>().Instance(Library);
        Engine.Services.Bind<GameAssetsScriptable>().Instance(Shared);
        Engine.Services.Bind<Data::QvDataLibrary>().Value();
        Engine.Scenes.Open("SceneEditor", BuildEditorScene);
        Player.Wait();
    }
    ~TestEditor() { Engine.Scenes.CloseAll(); }

    Container& Services() { return Engine.Scenes.Find("SceneEditor")->Services(); }
    QvEd::MapEditorSession& Session() { return Services().Get<QvEd::MapEditorSession>(); }
    QvEd::EdMap& Map() { return Session().Map(); }

    Vector2 PlaceOf(QvEd::TileCoord tile)
    {
        return *Services().Get<Camera>().WorldToScreen(TileHelper::CenterOfTile(tile));
    }
    void Press(QvEd::TileCoord tile) { Player.Press(PlaceOf(tile)); }
    void Drag(QvEd::TileCoord from, QvEd::TileCoord to) { Player.Drag(PlaceOf(from), PlaceOf(to)); }
    void Choose(std::initializer_list<const char*> buttons)
    {
        for (const char* button : buttons)
            Player.Press(button);
    }

    void CreateMap(const std::string& name, const std::string& width, const std::string& depth)
    {
        Player.Press("File/New");
        Player.Wait(0.3);
        for (const auto& [field, text] : {std::pair("Name", name), {"Size/Width", width}, {"Size/Depth", depth}}) {
            Player.Press(std::string("NewMap/") + field);
            Player.Press(Key::End);
            for (int i = 0; i < 8; ++i)
                Player.Press(Key::Backspace);
            Player.Type(text);
        }
        Player.Press("NewMap/Create");
        Player.Wait(0.3);
    }
    void SavePicture(const std::string& name) { ::SavePicture(Engine, "editor_" + name); }

    const NewPlayerFolder Folder;
    ::Engine Engine;
    ScriptedPlayer Player{Engine};
    ArenaAssetLibrary Library{Engine.Assets};
    GameAssetsScriptable Shared{Engine.Assets};
};
