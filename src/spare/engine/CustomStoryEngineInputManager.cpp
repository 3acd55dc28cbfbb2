#include "spare/engine/CustomStoryEngineInputManager.h"

#include "base/Log.h"
#include "base/TypeName.h"
#include "engine/scene/Component.h"

Task<> CustomStoryEngineInputManager::InitializeServiceAsync()
{
    Log::Detail("CustomInputManager::InitializeServiceAsync()");
    return {};
}

void CustomStoryEngineInputManager::ResetService()
{
    Log::Detail("CustomInputManager::ResetService()");
}

void CustomStoryEngineInputManager::DestroyService()
{
    Log::Detail("CustomInputManager::DestroyService()");
}

void CustomStoryEngineInputManager::AddBlockingUI(const Component& ui, const std::vector<std::string>&)
{
    Log::Detail("CustomInputManager::AddBlockingUI({0})", ShortTypeName(typeid(ui)));
}

void CustomStoryEngineInputManager::RemoveBlockingUI(const Component& ui)
{
    Log::Detail("CustomInputManager::RemoveBlockingUI({0})", ShortTypeName(typeid(ui)));
}

const Component* CustomStoryEngineInputManager::GetSampler(const std::string& bindingName) const
{
    Log::Detail("CustomInputManager::GetSampler({0})", bindingName);
    return nullptr;
}
