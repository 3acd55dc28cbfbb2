#include "data/loading/LoadingProgressTracker.h"

#include "base/Log.h"

#include <algorithm>

void LoadingGroup::RefreshProgress()
{
    if (Tasks.empty())
        return;
    const auto ended = std::ranges::count_if(Tasks, &Task<>::HasEnded);
    Progress = static_cast<float>(ended) / static_cast<float>(Tasks.size());
    IsCompleted = ended == std::ssize(Tasks);
}

void LoadingProgressTracker::SetupLoadingGroups(std::vector<LoadingGroup> groups)
{
    const bool wasLoading = IsLoading();
    for (LoadingGroup& group : groups) {
        _totalWeight += group.TotalWeight;
        if (LoadingGroup* older = Find(group.GroupId)) {
            _totalWeight -= older->TotalWeight;
            *older = std::move(group);
        } else {
            _groups.push_back(std::move(group));
        }
    }
    if (!wasLoading)
        Update();
}

void LoadingProgressTracker::AddTasks(const std::string& groupId, const std::vector<Task<>>& tasks)
{
    if (LoadingGroup* group = Find(groupId))
        group->Tasks.insert(group->Tasks.end(), tasks.begin(), tasks.end());
    else
        Log::Warning("Tried to track loading task for non-existant group id: " + groupId);
}

void LoadingProgressTracker::Abandon()
{
    _groups.clear();
    _totalWeight = 0;
}

void LoadingProgressTracker::Update()
{
    if (!IsLoading())
        return;
    bool allDone = true;
    float sum = 0;
    for (LoadingGroup& group : _groups) {
        group.RefreshProgress();
        sum += group.Progress * group.TotalWeight;
        allDone = allDone && group.IsCompleted;
    }
    if (allDone) {
        _groups.clear();
        _totalWeight = 0;
    }
    _lastProgress = allDone ? 1 : sum / _totalWeight;
    _progress.Set(_lastProgress);
}

LoadingGroup* LoadingProgressTracker::Find(const std::string& groupId)
{
    const auto group = std::ranges::find(_groups, groupId, &LoadingGroup::GroupId);
    return group == _groups.end() ? nullptr : &*group;
}
