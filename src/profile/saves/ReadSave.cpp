#include "profile/saves/ReadSave.h"

#include "data/forms/UnpackedSize.h"

#include <algorithm>

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
constexpr std::size_t GreatestSave = 64 << 20;
constexpr std::int32_t GreatestItemLevel = 99;
constexpr std::int32_t GreatestPlayerLevel = 20;
constexpr std::int32_t GreatestXP = 1'000'000'000;
constexpr std::int32_t GreatestCount = 1'000'000; // of battles, rewards and purchases

void LimitCount(std::int32_t& count)
{
    count = std::clamp(count, 0, GreatestCount);
}

// The list that an item stands in says what it is.
void Limit(std::optional<std::vector<Data::ItemInstanceDataT>>& items, ItemCategoryType category)
{
    if (!items)
        return;
    for (Data::ItemInstanceDataT& item : *items) {
        item.Category = category;
        item.Level = std::clamp(item.Level, 1, GreatestItemLevel);
        if (*Data::EnumNameItemRarityType(item.Rarity) == '\0')
            item.Rarity = ItemRarityType::Normal;
    }
}

void Limit(Data::LocalSaveDataT& save)
{
    save.PlayerLevel = std::clamp(save.PlayerLevel, 1, GreatestPlayerLevel);
    save.PlayerXP = std::clamp(save.PlayerXP, 0, GreatestXP);
    LimitCount(save.TutorialRewardIndex);
    if (save.Inventory) {
        Limit(save.Inventory->Units, ItemCategoryType::Unit);
        Limit(save.Inventory->Buildings, ItemCategoryType::Building);
        Limit(save.Inventory->Gorvalds, ItemCategoryType::Gorvald);
    }
    if (save.WorldProgression) {
        for (Data::WorldProgressionCavernDataT& cavern : *save.WorldProgression->CavernDatas) {
            LimitCount(cavern.GrindCount);
            LimitCount(cavern.BossCount);
        }
        for (Data::WorldProgressionZoneDataT& zone : *save.WorldProgression->ZoneDatas)
            LimitCount(zone.GrindCount);
    }
    if (save.CrownChestProgressMultiplayer)
        LimitCount(save.CrownChestProgressMultiplayer->Count);
    for (std::int32_t& purchases : *save.ShopCaravanIndexPurchases)
        LimitCount(purchases);
}
} // namespace

std::optional<Data::LocalSaveDataT> ReadSave(Data::Bytes bytes)
{
    const auto stored = Data::TryLoad<Data::LocalSaveData>(std::move(bytes));
    if (!stored || !Data::UnpacksInto(GreatestSave, *stored))
        return std::nullopt;
    auto save = Data::UnPack<Data::LocalSaveDataT>(*stored);
    Limit(save);

    // Unpacked, a list that the save lacks looks like an empty one. These two have first contents.
    if (!stored->UnlockedCavernIds())
        save.UnlockedCavernIds.reset();
    if (!stored->UnlockedIslandIds())
        save.UnlockedIslandIds.reset();
    return save;
}
