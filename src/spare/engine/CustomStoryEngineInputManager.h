#pragma once
#include "reactive/Task.h"

#include <string>
#include <vector>

class Component;

// Stands where a story engine wants its input from, and gives it none.
class CustomStoryEngineInputManager
{
public:
    bool ProcessInput = true;

    Task<> InitializeServiceAsync();
    void ResetService();
    void DestroyService();
    void AddBlockingUI(const Component& ui, const std::vector<std::string>& allowedSamplers = {});
    void RemoveBlockingUI(const Component& ui);
    const Component* GetSampler(const std::string& bindingName) const; // null
    bool IsSampling(const std::string& /*bindingName*/) const { return false; }
};
