#pragma once
#include "data/forms/AIStrategyDataT.h"

namespace Data
{
// Something that a computer opponent does at a certain time, or when something happens at a place.
struct AIScriptableTaskT {
    using Table = AIScriptableTask;
    float MinutesUntilStart = 0;
    std::optional<std::string> PositionId;
    AITask Task{};
    AITaskCondition Condition{};
    std::optional<std::vector<std::string>> TaskParameters;
    std::optional<std::vector<std::string>> WaypointIds;
    bool IsRepeatable = false;
    float MinutesBetweenRepeats = 0;
    std::int32_t NumRepeats = 0;
    bool InfiniteRepeat = false;
    std::optional<AIStrategyDataT> BaseStrategyData; // added to what the opponent cares for
    static auto Fields(auto& form)
    {
        return std::tie(form.MinutesUntilStart, form.PositionId, form.Task, form.Condition, form.TaskParameters,
                        form.WaypointIds, form.IsRepeatable, form.MinutesBetweenRepeats, form.NumRepeats,
                        form.InfiniteRepeat, form.BaseStrategyData);
    }
};
} // namespace Data
