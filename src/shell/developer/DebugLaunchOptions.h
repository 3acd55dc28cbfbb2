#pragma once
#include "engine/scene/Scenes.h"
#include "party/account/OnlineEnvironmentEndpoint.h"

#include <cstdint>

enum class SaveProfileInitializeMethod : std::int32_t { UseExisting, CreateNew };
inline constexpr const char* SaveProfileInitializeMethodNames[] = {"UseExisting", "CreateNew"};

// What a developer has chosen in the launch menu. The app's scene binds it; without it the game runs as players have
// it.
struct DebugLaunchOptions {
    EnvironmentEndpointType OnlineEndpoint = EnvironmentEndpointType::Sandbox;
    SaveProfileInitializeMethod ProfileInitializeMethod = SaveProfileInitializeMethod::UseExisting;
    bool OpensUnitDisplay = false; // in place of the game

    Scenes::Bindings ForSceneApp() const
    {
        return [options = *this](Container& app) { app.Bind<DebugLaunchOptions>().Value(options); };
    }
};
