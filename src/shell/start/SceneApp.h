#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class Clock;
class LoadingOverlayManager;
class LoadingProgressTracker;
class Scenes;
struct DebugLaunchOptions;

// Starts the game: loads what all scenes share behind the title picture, then the game's scene, and goes from there to
// the first menu or battle.
class SceneApp final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

    Task<> Arrival() const { return _arrival.Task(); } // in the first menu or battle

private:
    Task<> StartUp();
    Task<> Load();
    Task<> LoadRecordsAndPictures();
    void OpenPlayerFolder();

    Container* _services = nullptr; // what the game's scene is built with is made here, in the order of its loading
    Clock* _clock = nullptr;
    Scenes* _scenes = nullptr;
    LoadingProgressTracker* _progress = nullptr;
    LoadingOverlayManager* _overlay = nullptr;
    const DebugLaunchOptions* _chosen = nullptr; // may be missing
    TaskSource<> _arrival;
};
