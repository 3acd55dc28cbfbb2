#include "data/json/TextFields.h"

#include <algorithm>

namespace Data
{
namespace
{
// Where the game finds what a field names, in whatever record the field stands.
struct Reference {
    std::string_view Field;
    std::string_view Folder;
};
constexpr Reference References[] = {
    {"AiLoadoutId", "LoadoutRecipes/"},
    {"AiRecipeId", "AiRecipes/"},
    {"AiSlugIds", "SlugAgents/"},
    {"AiSpecialSlugIds", "SlugAgents/"},
    {"BackgroundAudioId", "Music/"},
    {"CavernId", "WorldCaverns/"},
    {"CavernToUnlock", "WorldCaverns/"},
    {"DialogueOnCombatEndId", "Stories/"},
    {"DialogueOnCombatStartId", "Stories/"},
    {"DialogueOnEnteringId", "Stories/"},
    {"DropTableId", "DropTables/"},
    {"EffectId", "StatusEffects/"},
    {"EnvId", "ArenaEnvironments/"},
    {"Gorvald", "Gorvalds/"},
    {"Id", "GorvaldAbilities/"},
    {"IslandIds", "Islands/"},
    {"LevelIds", "Levels/"},
    {"MapId", "JsonMaps/"},
    {"Particles", "Particles/"},
    {"Picture", ""},
    {"PossibleTooltipIds", "Tooltips/"},
    {"RequiredIslands", "Islands/"},
    {"ShopId", "Shops/"},
    {"SlugIds", "SlugAgents/"},
    {"Sound", ""},
    {"SpecialSlugIds", "SlugAgents/"},
    {"Story", "Stories/"},
};

// All other ids are looked at in their own ways.
constexpr std::string_view OtherIds[] = {"ResId",  "StackId", "PositionId", "WaypointIds", "LevelId",
                                         "ZoneId", "ZoneIds", "IslandId",   "RealmId"};

constexpr Caption Captions[] = {{"Name", 20},      {"ZoneName", 20}, {"CavernName", 20},       {"IslandName", 20},
                                {"RealmName", 20}, {"Descrip", 140}, {"Description", 80, true}};
} // namespace

std::optional<std::string_view> FolderOfNamed(std::string_view field)
{
    const auto known = std::ranges::find(References, field, &Reference::Field);
    return known != std::end(References) ? std::optional(known->Folder) : std::nullopt;
}

bool IsUnknownId(std::string_view field)
{
    const bool isId = field.ends_with("Id") || field.ends_with("Ids");
    return isId && !FolderOfNamed(field) && std::ranges::find(OtherIds, field) == std::end(OtherIds);
}

const Caption* FindCaption(std::string_view field)
{
    const auto caption = std::ranges::find(Captions, field, &Caption::Field);
    return caption != std::end(Captions) ? caption : nullptr;
}
} // namespace Data
