#pragma once
#include "data/json/JsonRecords.h"

#include <cstdint>

namespace Data
{
// The number by which two games know that their battles would go alike. It is made of all that battles read, and of how
// recorded battles went; what players only see or read leaves it as it is.
class BattleVersion
{
public:
    explicit BattleVersion(const std::string& schemaFolder);

    // In the same order everywhere. `name` is the same on every machine, too.
    void AddRecord(const std::string& type, const std::string& json, const std::string& name);
    void AddText(const std::string& text, const std::string& name);

    std::int64_t Number() const; // above 0

private:
    void Add(std::string_view bytes);

    JsonRecords _records;
    std::uint64_t _hash = 0xCBF29CE484222325; // FNV-1a
};
} // namespace Data
