/*
 * Appends each permitted report to a file as one line of JSON, and empties a file that has
 * outgrown its limit before writing.
 */
#include "shell/analytics/FileAnalyticsSink.h"

#include "base/Preferences.h"
#include "menus/start/UIAnalyticsConsent.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

namespace
{
constexpr std::uintmax_t GreatestSize = 1 << 20; // then it begins anew
} // namespace

void FileAnalyticsSink::Send(const std::string& eventName, const AnalyticsParameters& parameters)
{
    if (_preferences.GetInt(UIAnalyticsConsent::MayCollect) <= 0)
        return;
    nlohmann::ordered_json line{{"event", eventName}};
    for (const auto& [key, value] : parameters)
        std::visit([&](const auto& known) { line[key] = known; }, value);

    std::error_code none;
    // For a missing file file_size returns the greatest possible number, so the error has to be
    // ruled out too.
    const bool isFull = std::filesystem::file_size(_path, none) > GreatestSize && !none;
    std::ofstream(_path, isFull ? std::ios::trunc : std::ios::app) << line.dump() << "\n";
}
