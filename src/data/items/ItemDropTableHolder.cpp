#include "data/items/ItemDropTableHolder.h"

#include "base/Log.h"

const ItemDropTable* ItemDropTableHolder::GetItemDropTable(std::string_view id) const
{
    const auto table = _library.ItemDropTables.find(id);
    if (table != _library.ItemDropTables.end())
        return &table->second;
    Log::Error("No ItemDropTable exists with id : " + std::string(id));
    return nullptr;
}
