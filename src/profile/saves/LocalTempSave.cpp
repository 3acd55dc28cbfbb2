#include "profile/saves/LocalTempSave.h"

#include <algorithm>

void LocalTempSave::SetLevelIndexBeaten(int index)
{
    _preferences.Set(LevelIndex, std::max(index + 1, GetCurrentLevelIndex()));
}

void LocalTempSave::Clear()
{
    _preferences.DeleteAll();
    _preferences.Save();
}
