/*
 * Declares the object that chooses and opens the first destination after loading. Its pointers are
 * null until Inject has run, so GoToFirstDestination must come after it.
 */
#pragma once
#include "engine/container/Injectable.h"
#include "reactive/Task.h"

class AppsFlyerServiceHandler;
class ClientVersionValidator;
class Clock;
struct DebugLaunchOptions;
class FirstLaunchController;
class FrameWaits;
class LocalProfile;
class ISceneManager;
struct LaunchOptions;
class Preferences;
class ProfileInterface;
class Scenes;

// Where a player arrives when all is loaded.
class SceneGame final : public Injectable
{
public:
    void Inject(Container& services) override;

    Task<> GoToFirstDestination();

private:
    Task<> PlayFirstBattle();

    // Kept whole, because the ways into a campaign battle take the container itself.
    Container* _services = nullptr;
    ProfileInterface* _profile = nullptr;
    ISceneManager* _scenes = nullptr;
    ClientVersionValidator* _version = nullptr;
    const LaunchOptions* _launchOptions = nullptr;
    const LocalProfile* _player = nullptr;
    Clock* _clock = nullptr;
    FrameWaits* _frames = nullptr;
    Preferences* _preferences = nullptr;
    // Finds the open scene that the consent is put into; the way to a destination goes through
    // _scenes.
    Scenes* _openScenes = nullptr;
    AppsFlyerServiceHandler* _installs = nullptr;
    FirstLaunchController* _firstLaunch = nullptr;
    const DebugLaunchOptions* _debugOptions = nullptr; // may be missing
};
