#pragma once
#include "base/Fields.h"
#include "engine/container/Injectable.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

class Preferences;

// As content/surveys.json has them.
struct SerializedSurveyInfo {
    std::string id;
    std::string url;
    std::string req;
    std::string descrip;
    using Fields = FieldsOf<&SerializedSurveyInfo::id, &SerializedSurveyInfo::url, &SerializedSurveyInfo::req,
                            &SerializedSurveyInfo::descrip>;
};
struct SerializedSurveyContainer {
    std::vector<SerializedSurveyInfo> infos;
    using Fields = FieldsOf<&SerializedSurveyContainer::infos>;
};

struct SurveyInfo {
    enum class Requirements { SPNumEncounters, MPNumEncounters }; // battles against the computer, or online

    std::string SurveyId;
    std::string SurveyURL;
    std::string Description;
    Requirements DisplayRequirements{};

    static std::optional<SurveyInfo> TryParse(const SerializedSurveyInfo& raw); // none without id, address or known req
};

// The surveys to which players are invited, each until they have opened it.
class SurveyManager final : public Injectable
{
public:
    static constexpr const char* KeyCompletedSurveys = "surveys_done";
    using Surveys = std::map<std::string, SurveyInfo>;

    const Surveys& AvailableSurveys() const { return _availableSurveys; }
    bool SetSurveyAsComplete(const std::string& id); // false when there is no such survey any more

    void Inject(Container& services) override;
    void Read(const std::string& json);

private:
    Preferences* _preferences = nullptr;
    std::set<std::string> _completedSurveyIds;
    Surveys _availableSurveys;
};
