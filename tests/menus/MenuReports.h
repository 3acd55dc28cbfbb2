#pragma once
#include "encounters/IMenuAnalytics.h"

// Hears what designers are told, and keeps what a test may ask for.
struct MenuReports : IMenuAnalytics {
    void SetScreenChangeContext(std::string) override {}
    void ReportScreenChange(const std::string&) override {}
    void ReportGemPresses(int count) override { GemPresses += count; }
    void ReportSurveyPrompted(const std::string&, bool) override {}

    int GemPresses = 0;
};
