/*
 * Starts a load for each postcard in the catalogue, reports the loads to the tracker if there is
 * one, and returns one task for them all.
 */
#include "look/assets/MenuAssetLibrary.h"

#include "data/loading/LoadingProgressTracker.h"
#include "engine/assets/Assets.h"

Task<> MenuAssetLibrary::LoadAll(LoadingProgressTracker* progress) const
{
    std::vector<Task<>> loads;
    for (const Catalogue::Entry* postcard : _assets.Locations("Assets/Postcards", Catalogue::Kind::Picture))
        loads.push_back(PostcardImages.Load(postcard->Name()));
    if (progress)
        progress->AddTasks("menu_assets", loads);
    return All(std::move(loads));
}
