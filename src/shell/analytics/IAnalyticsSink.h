#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

// What comes with a report, in its order.
using AnalyticsParameters = std::vector<std::pair<std::string, std::variant<int, float, std::string>>>;

// Where reports go: a service far away, or a file.
class IAnalyticsSink
{
public:
    virtual ~IAnalyticsSink() = default;
    virtual void Send(const std::string& eventName, const AnalyticsParameters& parameters) = 0;
};
