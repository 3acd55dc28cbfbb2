#pragma once
#include "shell/analytics/IAnalyticsSink.h"

#include <functional>

class Preferences;

// Writes each report as a line of JSON into a file of the player's folder, from where nobody fetches it yet. It drops
// everything unless the player allows reports.
class FileAnalyticsSink final : public IAnalyticsSink
{
public:
    FileAnalyticsSink(const Preferences& preferences, std::string path)
        : _preferences(preferences), _path(std::move(path))
    {
    }
    void Send(const std::string& eventName, const AnalyticsParameters& parameters) override;

private:
    const Preferences& _preferences;
    const std::string _path;
};
