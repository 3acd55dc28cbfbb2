#pragma once
#include "reactive/Event.h"
#include "reactive/Task.h"

#include <map>
#include <string>

// For a story engine that insists on saving. There is one state, whatever slot it is asked for; nothing is written, and
// it begins anew with the game: the profile knows which stories were told, and each begins with its first line.
template <class TData>
class DummySaveSlotManager
{
public:
    TData& DummyInstance() { return _dummyInstance; }

    bool Loading() const { return false; }
    bool Saving() const { return false; }
    bool SaveSlotExists(const std::string& /*slotId*/) const { return true; }
    bool AnySaveExists() const { return true; }
    void DeleteSaveSlot(const std::string& /*slotId*/) const {}
    void RenameSaveSlot(const std::string& /*sourceSlotId*/, const std::string& /*destSlotId*/) const {}
    Task<> SaveAsync(const std::string& /*slotId*/, const TData& /*data*/) const { return {}; }
    Task<TData*> LoadAsync(const std::string& /*slotId*/) { return CompletedTask(&_dummyInstance); }
    Task<TData*> LoadOrDefaultAsync(const std::string& slotId) { return LoadAsync(slotId); }

    // With the id of a slot. None of them ever comes.
    Event<std::string> OnBeforeSave, OnSaved, OnBeforeLoad, OnLoaded, OnBeforeDelete, OnDeleted, OnBeforeRename,
        OnRenamed;

private:
    TData _dummyInstance;
};

using StoryStates = std::map<std::string, std::string>; // by the name of what has one
using CustomStoryEngineGameStateHandler = DummySaveSlotManager<StoryStates>;
using CustomStoryEngineGlobalStateHandler = DummySaveSlotManager<StoryStates>;
using CustomStoryEngineSettingsStateHandler = DummySaveSlotManager<StoryStates>;
