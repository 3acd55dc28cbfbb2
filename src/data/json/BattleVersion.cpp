#include "data/json/BattleVersion.h"

#include <limits>

namespace Data
{
BattleVersion::BattleVersion(const std::string& schemaFolder) : _records(schemaFolder, JsonRecords::Fields::ThatCount)
{
}

void BattleVersion::AddRecord(const std::string& type, const std::string& json, const std::string& name)
{
    const Bytes record = _records.Compile(type, json, name);
    AddText(std::string(record.begin(), record.end()), name);
}

void BattleVersion::AddText(const std::string& text, const std::string& name)
{
    Add(name);
    Add(text);
}

std::int64_t BattleVersion::Number() const
{
    return static_cast<std::int64_t>(_hash % std::numeric_limits<std::int64_t>::max()) + 1;
}

void BattleVersion::Add(std::string_view bytes)
{
    for (const char byte : bytes)
        _hash = (_hash ^ static_cast<unsigned char>(byte)) * 0x100000001B3;
    _hash *= 0x100000001B3; // where one ends and the next begins counts, too
}
} // namespace Data
