#pragma once
#include "base/Result.h"

// 128 random bits by which the online services know this device's player. Whoever has them is that player: the file is
// for the owner alone, and they go to the sign-in only.
Result<std::string> FindOrMakeDeviceSecret(const std::string& file);
