#pragma once
#include <string>

// Where the screens between battles report what players do there.
class IMenuAnalytics
{
public:
    virtual ~IMenuAnalytics() = default;
    virtual void SetScreenChangeContext(std::string action) = 0; // goes with the screen changes that follow
    virtual void ReportScreenChange(const std::string& screenId) = 0;
    virtual void ReportGemPresses(int count) = 0;
    virtual void ReportSurveyPrompted(const std::string& surveyId, bool openedSurvey) = 0;
};
