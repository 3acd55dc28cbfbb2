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

Task<> PictureTable::Load(std::string id) const
{
    if (!co_await _assets.Load<Picture>(_folder + id))
        Log::Warning("Failed to load icon: " + id);
}
