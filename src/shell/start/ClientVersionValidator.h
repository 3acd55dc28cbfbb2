#pragma once
#include "base/GameVersion.h"

#include <string>

// What this release of the game demands of its version.
struct ContentGameClientConfig {
    std::string MinimumVersion = "0.0.1"; // empty: any
};

class ClientVersionValidator
{
public:
    explicit ClientVersionValidator(const ContentGameClientConfig& config) : _config(config) {}

    bool IsVersionValid() const
    {
        return _config.MinimumVersion.empty() || CompareVersions(GameVersion::Application, _config.MinimumVersion) <= 0;
    }
    // -1 when the current version is newer, 1 when it is older. Parts that only one of them has don't count.
    static int CompareVersions(const std::string& current, const std::string& required);

private:
    const ContentGameClientConfig& _config;
};
