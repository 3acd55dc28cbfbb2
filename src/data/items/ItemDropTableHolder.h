#pragma once
#include "data/QvDataLibrary.h"

// Finds drop tables by the ids that levels, islands and zones name.
class ItemDropTableHolder
{
public:
    static constexpr const char* DefaultItemDropTableId = "droptable";

    explicit ItemDropTableHolder(const Data::QvDataLibrary& library) : _library(library) {}

    // None, and an error in the log, for an unknown id.
    const ItemDropTable* GetItemDropTable(std::string_view id) const;
    // Throws std::out_of_range if the game ships without it.
    const ItemDropTable& DefaultDropTable() const { return _library.ItemDropTables.at(DefaultItemDropTableId); }

private:
    const Data::QvDataLibrary& _library;
};
