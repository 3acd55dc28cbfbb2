#pragma once
#include "reactive/ReactiveProperty.h"
#include "reactive/Task.h"

#include <string>
#include <vector>

// A named share of the loading bar: the part of its tasks that have ended, however they ended.
class LoadingGroup
{
public:
    LoadingGroup(std::string groupId, float totalWeight) : GroupId(std::move(groupId)), TotalWeight(totalWeight) {}

    void RefreshProgress();

    std::string GroupId;
    float TotalWeight = 0;
    float Progress = 0; // 0 to 1
    bool IsCompleted = false;
    std::vector<Task<>> Tasks;
};

// Turns many loads into one bar. Whoever begins a phase of loading registers its groups; the loaders attach their tasks
// by the group's name. The phase is over once every group has tasks and all of them have ended.
class LoadingProgressTracker
{
public:
    // `progress` is what the loading screen shows; it must outlive the tracker.
    explicit LoadingProgressTracker(ReactiveProperty<float>& progress) : _progress(progress) {}

    // During a phase the groups join it. One of the same name replaces the older one.
    void SetupLoadingGroups(std::vector<LoadingGroup> groups);
    void AddTask(const std::string& groupId, Task<> task) { AddTasks(groupId, {std::move(task)}); }
    void AddTasks(const std::string& groupId, const std::vector<Task<>>& tasks);

    void Abandon(); // ends a phase that has failed

    // To be called once a frame.
    void Update();

    float Progress() const { return _lastProgress; }
    bool IsLoading() const { return !_groups.empty(); }
    bool IsCompleted() const { return !IsLoading(); }

private:
    LoadingGroup* Find(const std::string& groupId);

    ReactiveProperty<float>& _progress;
    std::vector<LoadingGroup> _groups;
    float _totalWeight = 0;
    float _lastProgress = 1;
};
