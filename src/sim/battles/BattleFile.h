#pragma once
#include "base/Json.h"
#include "sim/kinds/BattleItem.h"

#include <cstdint>
#include <string>
#include <vector>

// A battle on paper: who plays with what on which map, and the orders with their frames. See docs/battle-files.md.
namespace Data
{
struct AiRecipeData;
}

namespace QvSim
{

struct BattlePlayer {
    std::int32_t Number = 0;
    std::int32_t Team = 0;
    std::int32_t Energy = 0;
    std::int32_t SlugTowers = 0; // that stand when the battle starts
    std::int32_t DefenseTowers = 0;
    std::int32_t Workers = 0;
    float EnergyMultiplier = 1; // of a computer opponent, once several humans play
    std::string Computer;       // the recipe of the computer opponent that plays; empty: orders alone
    bool IsComputer = false;    // counts as one, though its orders stand in the file
    std::string Loadout;        // the recipe by which items are rolled for the player; empty: those that follow
    std::int32_t Level = 1;     // of the player, for that recipe
    BattleItem Gorvald;         // without an id: none
    std::vector<BattleItem> Abilities;
    std::vector<BattleItem> Slugs;
    std::vector<BattleItem> SpecialSlugs;
    std::vector<BattleItem> Buildings;
    BattleItem Worker;
    void BeginAs(const Data::AiRecipeData& opponent); // with the energy and towers that it gives
    bool HasPlainItems() const;                       // all of them: what their records say at their level

    std::int32_t JoinsAs = 0; // not there from the start: comes in by network under this number
    using Fields =
        FieldsOf<&BattlePlayer::Number, &BattlePlayer::Team, &BattlePlayer::Energy, &BattlePlayer::SlugTowers,
                 &BattlePlayer::DefenseTowers, &BattlePlayer::Workers, &BattlePlayer::EnergyMultiplier,
                 &BattlePlayer::Computer, &BattlePlayer::IsComputer, &BattlePlayer::Loadout, &BattlePlayer::Level,
                 &BattlePlayer::Gorvald, &BattlePlayer::Abilities, &BattlePlayer::Slugs, &BattlePlayer::SpecialSlugs,
                 &BattlePlayer::Buildings, &BattlePlayer::Worker, &BattlePlayer::JoinsAs>;
};

// What a team has declared towards others. Without any, all teams are foes.
struct BattleTeam {
    std::int32_t Number = 0;
    std::vector<std::int32_t> Allies;
    std::vector<std::int32_t> Enemies;
    using Fields = FieldsOf<&BattleTeam::Number, &BattleTeam::Allies, &BattleTeam::Enemies>;
};

// A computer opponent that only this battle has. Recipes carry no id of their own.
struct BattleRecipe {
    std::string ResId;
    JsonText Recipe;
    using Fields = FieldsOf<&BattleRecipe::ResId, &BattleRecipe::Recipe>;
};

// Design records beside those of the game, or in their place: JSON as in content/records.
struct BattleRecords {
    std::vector<JsonText> SlugAgents;
    std::vector<JsonText> DefenseTowers;
    std::vector<JsonText> Gorvalds;
    std::vector<JsonText> GorvaldAbilities;
    std::vector<JsonText> StatusEffects;
    std::vector<JsonText> WorkerAgents;
    std::vector<BattleRecipe> AiRecipes;
    using Fields = FieldsOf<&BattleRecords::SlugAgents, &BattleRecords::DefenseTowers, &BattleRecords::Gorvalds,
                            &BattleRecords::GorvaldAbilities, &BattleRecords::StatusEffects,
                            &BattleRecords::WorkerAgents, &BattleRecords::AiRecipes>;
};

struct BattleFile {
    JsonText Map; // a map document, or the name of one of the game's maps
    BattleRecords Records;
    std::vector<BattleTeam> Teams;
    std::vector<BattlePlayer> Players;
    std::vector<JsonText> Orders; // the frame, the kind and the fields of the order
    std::int32_t FramesPerSecond = 10;
    std::int32_t OrderDelay = 1; // frames from an order of a computer opponent to its effect
    bool Online = false;         // humans may come in by network
    std::int64_t FrameLimit = 18000;
    std::vector<std::int64_t> HashFrames;
    using Fields = FieldsOf<&BattleFile::Map, &BattleFile::Records, &BattleFile::Teams, &BattleFile::Players,
                            &BattleFile::Orders, &BattleFile::FramesPerSecond, &BattleFile::OrderDelay,
                            &BattleFile::Online, &BattleFile::FrameLimit, &BattleFile::HashFrames>;
};

} // namespace QvSim
