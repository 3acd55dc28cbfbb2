#pragma once
#include "data/stories/StoryScript.h"
#include "reactive/Event.h"
#include "reactive/Task.h"

#include <map>
#include <string>

// What the story player would save, if this game let it: the profile knows which stories were told, and each begins
// with its first line. So there is one state, whatever slot it is asked for; nothing is written, and it begins anew
// with the game.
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

struct StoryGameState {             // what is on the screen
    Task<> LastDialogue, LastPopup; // of all that were asked for
};
struct StoryGlobalState { // what was read since the game began
    std::map<std::string, Data::StoryScript> KnownScripts;
};
struct StorySettings {
    float LettersPerSecond = 45;       // as they appear in a dialogue
    double MillisecondsPerLetter = 45; // that a called line stays, and
    double LeastMilliseconds = 1600;
};
using CustomStoryEngineGameStateHandler = DummySaveSlotManager<StoryGameState>;
using CustomStoryEngineGlobalStateHandler = DummySaveSlotManager<StoryGlobalState>;
using CustomStoryEngineSettingsStateHandler = DummySaveSlotManager<StorySettings>;
