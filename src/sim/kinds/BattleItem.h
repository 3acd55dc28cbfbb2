#pragma once
#include "base/Fields.h"
#include "schema/types_generated.h"

#include <cstdint>
#include <string>
#include <vector>

namespace QvSim
{

// An affix that an item rolled, with the quality of each of its attributes in their order.
struct BattleAffix {
    std::string Id;
    std::vector<std::int32_t> Qualities = {};
    using Fields = FieldsOf<&BattleAffix::Id, &BattleAffix::Qualities>;
};

// An item that a player brings in, as battle files write it.
struct BattleItem {
    std::string Id; // of its design record
    std::int32_t Level = 1;
    Data::ItemRarityType Rarity = Data::ItemRarityType::Normal;
    std::vector<BattleAffix> Affixes = {};
    using Fields = FieldsOf<&BattleItem::Id, &BattleItem::Level, &BattleItem::Rarity, &BattleItem::Affixes>;

    bool IsPlain() const { return Rarity == Data::ItemRarityType::Normal && Affixes.empty(); }
};

} // namespace QvSim
