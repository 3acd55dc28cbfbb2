/*
 * Finds pictures by putting the table's folder before an id, plain or tinted for an owner.
 */
#include "look/assets/PictureTable.h"

#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "look/teams/ArenaMaterialBlockDictionary.h"

PicturePtr PictureTable::TryGet(const std::string& id) const
{
    return _assets.Get<Picture>(_folder + id);
}

PicturePtr PictureTable::TryGet(const std::string& id, const Color& owner) const
{
    return _tints.GetMPB(owner)->Apply(TryGet(id));
}

// The id is a copy, but the table is not: it must live until the task ends.
Task<> PictureTable::Load(std::string id) const
{
    Log::Detail("Loading {0}: {1}", _folder, id);
    if (!co_await _assets.Load<Picture>(_folder + id))
        Log::Warning(Format("Failed to load {0}: {1}", _shown, id));
}
