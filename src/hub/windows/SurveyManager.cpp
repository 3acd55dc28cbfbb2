#include "hub/windows/SurveyManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Preferences.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"

#include <sstream>
#include <strings.h>

namespace
{
constexpr std::size_t GreatestFile = 64 * 1024;
} // namespace

std::optional<SurveyInfo> SurveyInfo::TryParse(const SerializedSurveyInfo& raw)
{
    if (raw.id.empty() || raw.url.empty())
        return std::nullopt;
    for (const auto& [name, requirement] : {std::pair("SPNumEncounters", Requirements::SPNumEncounters),
                                            std::pair("MPNumEncounters", Requirements::MPNumEncounters)})
        if (strcasecmp(raw.req.c_str(), name) == 0)
            return SurveyInfo{raw.id, raw.url, raw.descrip, requirement};
    return std::nullopt;
}

void SurveyManager::Inject(Container& services)
{
    _preferences = &services.Get<Preferences>();
    std::istringstream ids(_preferences->GetText(KeyCompletedSurveys));
    for (std::string id; std::getline(ids, id, ',');)
        _completedSurveyIds.insert(id);
    if (const auto file = services.Get<Assets>().Get<std::string>("Surveys"))
        Read(*file);
}

void SurveyManager::Read(const std::string& json)
{
    const auto surveys = ReadJson<SerializedSurveyContainer>(json, GreatestFile);
    if (!surveys)
        return Log::Error("The surveys can't be read: " + surveys.Why());
    for (const SerializedSurveyInfo& raw : surveys->infos)
        if (auto info = SurveyInfo::TryParse(raw); !info)
            Log::Warning("A survey is left out, since its id, url or req is wrong: " + raw.id);
        else if (!_completedSurveyIds.contains(info->SurveyId))
            _availableSurveys.insert_or_assign(info->SurveyId, std::move(*info));
}

bool SurveyManager::SetSurveyAsComplete(const std::string& id)
{
    if (_availableSurveys.erase(id) == 0)
        return false;
    _completedSurveyIds.insert(id);
    std::string ids;
    for (const std::string& done : _completedSurveyIds)
        ids += (ids.empty() ? "" : ",") + done;
    _preferences->Set(KeyCompletedSurveys, ids);
    return true;
}
