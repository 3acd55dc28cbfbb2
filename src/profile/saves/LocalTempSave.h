#pragma once
#include "base/Preferences.h"

// Small counters that only this device remembers.
class LocalTempSave
{
public:
    explicit LocalTempSave(Preferences& preferences) : _preferences(preferences) {}

    // How far the developers' level select has come: one more than the highest level that was beaten.
    void SetLevelIndexBeaten(int index);
    int GetCurrentLevelIndex() const { return _preferences.GetInt(LevelIndex); }
    void ClearLevelIndex() { _preferences.Delete(LevelIndex); }

    // Battles since a survey was last offered: against the computer, and online.
    void IncrementSPEncounters() { _preferences.Set(SPEncounters, NumSPEncountersPlayed() + 1); }
    void IncrementMPEncounters() { _preferences.Set(MPEncounters, NumMPEncountersPlayed() + 1); }
    void ResetSPEncounters() { _preferences.Delete(SPEncounters); }
    void ResetMPEncounters() { _preferences.Delete(MPEncounters); }
    int NumSPEncountersPlayed() const { return _preferences.GetInt(SPEncounters); }
    int NumMPEncountersPlayed() const { return _preferences.GetInt(MPEncounters); }

    void Clear(); // all that this device remembers, not only these

private:
    static constexpr const char* LevelIndex = "level_index";
    static constexpr const char* SPEncounters = "encs_sp";
    static constexpr const char* MPEncounters = "encs_mp";

    Preferences& _preferences;
};
