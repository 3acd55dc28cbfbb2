#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/design_generated.h"

namespace Data
{
// An item that a level gives when it is won for the first time.
struct RewardRecipeDataT {
    using Table = RewardRecipeData;
    ItemCategoryType Category{};
    ItemRarityType Rarity{};
    std::int32_t Level = 0; // 0: that of the battle
    std::optional<std::string> ResId;
    static auto Fields(auto& form) { return std::tie(form.Category, form.Rarity, form.Level, form.ResId); }
};

// A battle of the campaign: where, against whom and for what.
struct LevelSetupDataT {
    using Table = LevelSetupData;
    std::optional<std::string> LevelId;
    std::optional<std::string> MapId;
    std::optional<std::string> EnvId;
    std::optional<std::string> AiLoadoutId;
    std::optional<std::string> AiRecipeId;
    std::int32_t AiLevel = 1;
    std::optional<std::string> Description;
    std::optional<std::string> BackgroundUI;
    std::optional<std::string> BackgroundAudioId;
    LevelType Type{};
    std::optional<std::string> DropTableId; // none: that of the island
    std::optional<std::string> CavernToUnlock;
    bool QueuedRewards = false;
    std::optional<std::vector<RewardRecipeDataT>> FirstTimeRewards;
    std::optional<std::vector<std::string>> PossibleTooltipIds;
    std::optional<std::string> DialogueOnEnteringId;
    std::optional<std::string> DialogueOnCombatStartId;
    std::optional<std::string> DialogueOnCombatEndId;
    static auto Fields(auto& form)
    {
        return std::tie(form.LevelId, form.MapId, form.EnvId, form.AiLoadoutId, form.AiRecipeId, form.AiLevel,
                        form.Description, form.BackgroundUI, form.BackgroundAudioId, form.Type, form.DropTableId,
                        form.CavernToUnlock, form.QueuedRewards, form.FirstTimeRewards, form.PossibleTooltipIds,
                        form.DialogueOnEnteringId, form.DialogueOnCombatStartId, form.DialogueOnCombatEndId);
    }
};
} // namespace Data
