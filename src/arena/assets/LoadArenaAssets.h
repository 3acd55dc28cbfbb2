#pragma once
#include "reactive/Task.h"

class Assets;
class LoadingProgressTracker;
namespace Data
{
struct QvDataLibrary;
}

// Reads the pictures of everything that can come up in a battle, so that none has to wait for one. What a record lacks
// is named in the log; the battle goes on without it. The loads are shown in the tracker's group "arena_assets".
Task<> LoadArenaAssets(const Data::QvDataLibrary& records, Assets& assets, LoadingProgressTracker* progress = nullptr);
