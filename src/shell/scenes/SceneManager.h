#pragma once
#include "encounters/ISceneManager.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scenes.h"

class ArenaAssetLibrary;
class Assets;
struct DebugLaunchOptions;
class FrameWaits;
class GameAssetLibrary;
class LoadingOverlayManager;
class LoadingProgressTracker;
class PlayerNotices;

// Replaces the one scene on top of the game's, which is the menu or a battle.
class SceneManager final : public Component, public ISceneManager
{
public:
    void Inject(Container& services) override;

    Task<> LoadArena(ArenaConfig battle) override;
    Task<> LoadHomeMenu(MainMenuTab tab) override;
    Task<> LoadHomeMenu(const Data::IslandData& island, std::string wonLevelId) override;
    Task<> LoadMapEditor() override;
    Task<> LoadUpdateScene() override;
    void ReloadGame() override;
    bool IsSwitching() const override { return _isSwitching; }

private:
    class Switching;

    Task<> DoLoadArena(ArenaConfig& battle);
    Task<> DoLoadHome(MainMenuTab tab, std::string islandId, std::string wonLevelId = {});
    Task<> Reveal(Task<> loading);
    Task<> LoadAdditiveScene(std::string name, Scenes::Bindings bindings);
    Task<> UnloadCurrentScene();

    Container* _services = nullptr;
    Assets* _assets = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    GameAssetLibrary* _gameAssets = nullptr;
    PlayerNotices* _notices = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    const DebugLaunchOptions* _debugOptions = nullptr; // may be missing
    Scenes* _scenes = nullptr;
    FrameWaits* _frames = nullptr;
    LoadingProgressTracker* _progress = nullptr;
    LoadingOverlayManager* _overlay = nullptr;
    std::string _currentScene; // empty when there is none
    bool _isSwitching = false;
};
