#include "encounters/WorldZoneEncounterGenerator.h"

#include "base/Random.h"
#include "base/Text.h"
#include "data/forms/AIStrategyRecord.h"
#include "schema/design_generated.h"

#include <algorithm>
#include <stdexcept>

using namespace QvSim;
using Data::ItemCategoryType;
using Ids = std::vector<std::string>;

namespace
{
constexpr int GreatestSlugLevel = 40;
constexpr int EnergyAgainstTwo = 2; // times as much, once a friend comes in
constexpr auto Normal = Data::ItemRarityType::Normal;

template <class List>
Ids IdsOr(const List* own, const List* otherwise)
{
    Ids ids;
    for (const auto* id : Data::Each(Data::Len(own) > 0 ? own : otherwise))
        ids.push_back(Data::Text(id));
    return ids;
}

void Shuffle(Ids& ids)
{
    for (int last = static_cast<int>(ids.size()) - 1; last > 0; --last)
        std::swap(ids[static_cast<std::size_t>(last)], ids[static_cast<std::size_t>(Random::Range(0, last + 1))]);
}

int LevelNear(int encounterLevel)
{
    return std::clamp(Random::Range(encounterLevel - 1, encounterLevel + 1), 1, GreatestSlugLevel);
}

// Five moods, each for about a minute.
std::vector<Data::AIStrategyDataT> RollStrategies()
{
    std::vector<Data::AIStrategyDataT> strategies(5);
    float minutes = 0;
    for (Data::AIStrategyDataT& strategy : strategies) {
        strategy.MinutesUntilStart = minutes;
        strategy.EconPriority = Random::Range(0.25f, 2.0f);
        strategy.AttackPriority = Random::Range(0.25f, 2.0f);
        strategy.UpgradePriority = Random::Range(0.25f, 2.0f);
        minutes += Random::Range(0.5f, 1.5f);
    }
    return strategies;
}
} // namespace

ArenaEncounterSetup WorldZoneEncounterGenerator::GenerateEncounter(const Data::WorldZoneData& zone) const
{
    const int count = Data::Len(zone.Encounters());
    if (count == 0)
        throw std::runtime_error(Format("The zone '{0}' has no encounters", Data::Text(zone.ZoneId())));
    const Data::ZoneEncounterSetupData& encounter = *Data::At(zone.Encounters(), Random::Range(0, count));

    ArenaEncounterSetup setup;
    setup.MapId = Data::Text(encounter.MapId());
    setup.EncounterLevel = EncounterLevel(zone);
    setup.BackgroundAudioID = Data::Text(encounter.BackgroundAudioId());
    for (const auto* id : Data::Each(zone.PossibleTooltipIds()))
        setup.PossibleTooltipIds.push_back(Data::Text(id));

    auto& players = setup.EncounterAiPlayerBehaviourConfigs;
    players.push_back(CreateCharacterConfig(encounter, zone, setup.EncounterLevel, TeamNumber::AwayTeam));
    for (const Data::ZoneEncounterExtraCharacterData* extra : Data::Each(encounter.ExtraCharacters()))
        players.push_back(CreateCharacterConfig(*extra, zone, setup.EncounterLevel, extra->TeamNumber()));
    return setup;
}

int WorldZoneEncounterGenerator::EncounterLevel(const Data::WorldZoneData& zone) const
{
    int level = _profile.PlayerLevel();
    if (zone.Type() == Data::WorldZoneType::Grind)
        level = Random::Range(level - 1, level + 1);
    level = std::max(std::min(level, zone.MaxLevel()), zone.MinLevel());

    const std::string cavernId = Data::Text(zone.CavernId());
    if (const auto cavern = _library.WorldCaverns.TryGet(cavernId))
        for (int win = 0; win < _profile.NumberOfWonCavernBossCount(cavernId); ++win)
            level += Data::At(cavern->PowerCurve(), win);
    return level;
}

template <class Character>
ArenaPlayerBehaviourConfig WorldZoneEncounterGenerator::CreateCharacterConfig(const Character& character,
                                                                              const Data::WorldZoneData& zone,
                                                                              int encounterLevel, TeamNumber team) const
{
    Ids slugIds = IdsOr(character.AiSlugIds(), zone.SlugIds());
    Shuffle(slugIds);
    const int fewest = character.AiMinSlugs(), most = std::max(fewest, character.AiMaxSlugs() - 1);
    slugIds.resize(std::min(slugIds.size(), static_cast<std::size_t>(Random::Range(fewest, most + 1))));

    std::vector<Data::AIStrategyDataT> strategies;
    for (const Data::AIStrategyData* strategy : Data::Each(character.AiStrategies()))
        strategies.push_back(Data::UnPack<Data::AIStrategyDataT>(*strategy));
    if (strategies.empty())
        strategies = RollStrategies();
    EncounterSetup::AISetup mind;
    for (const Data::AIStrategyDataT& strategy : strategies)
        mind.Strategies.push_back(Data::ToRecord(strategy));

    return {.PlayerLevel = encounterLevel,
            .TeamNumber = team,
            .PlayerItemLoadout =
                RollLoadout(slugIds, IdsOr(character.AiSpecialSlugIds(), zone.SpecialSlugIds()), encounterLevel),
            .AISetup = std::move(mind),
            .StartingPlayerConditions = {.StartingEnergy = character.AiEnergy(),
                                         .StartingWorkers = character.AiWorkers(),
                                         .StartingDefenseTowers = character.AiDTowers(),
                                         .StartingSlugTowers = character.AiSlugTowers(),
                                         .MultiplayerEnergyMultiplier = EnergyAgainstTwo}};
}

// Slugs and towers stop growing at some level; the Gorvald and its special slugs don't.
PlayerItemLoadout WorldZoneEncounterGenerator::RollLoadout(const Ids& slugIds, const Ids& specialSlugIds,
                                                           int encounterLevel) const
{
    const auto roll = [this](ItemCategoryType category, int level, const std::string& id = {}) {
        return _generator.GenerateSpecificItem(category, Normal, level, id);
    };
    const auto add = [](auto& slots, auto item) {
        if (item)
            slots.TryAdd(std::move(item));
    };
    PlayerItemLoadout loadout;
    loadout.Gorvald = _items.TryCreateGorvald(roll(ItemCategoryType::Gorvald, encounterLevel));
    if (loadout.Gorvald)
        for (std::size_t slot = 0; slot < loadout.Gorvald->Slots.size(); ++slot)
            add(loadout.GorvaldAbilities,
                _items.TryCreateGorvaldAbility(roll(ItemCategoryType::GorvaldAbility, loadout.Gorvald->Level)));
    for (const std::string& id : slugIds)
        add(loadout.Slugs, _items.TryCreateSlug(roll(ItemCategoryType::Unit, LevelNear(encounterLevel), id)));
    for (const std::string& id : specialSlugIds)
        add(loadout.SpecialSlugs, _items.TryCreateSlug(roll(ItemCategoryType::Unit, encounterLevel, id)));
    add(loadout.Buildings,
        _items.TryCreateBuilding(roll(ItemCategoryType::Building, LevelNear(encounterLevel), "bldg_basic")));
    return loadout;
}
