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
    // -1: newer than required; 1: too old. Parts that only one of them has don't count.
    static int CompareVersions(const std::string& current, const std::string& required);

private:
    const ContentGameClientConfig& _config;
};
