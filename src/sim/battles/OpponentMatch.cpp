/*
 * Plays a battle between two computer opponents and measures it. File turns the recipes and the
 * shared loadout into two battle players, and Play runs that battle frame by frame until it is
 * over or reaches FrameLimit. After each frame the events are credited to players through ActorOf,
 * which keeps the frame of each one's last deed; the longest gap since then is the pause reported.
 * The state hash is taken once, after the last frame.
 */
#include "sim/battles/OpponentMatch.h"

#include "base/Text.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "sim/battles/StateHash.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/PlayerEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/players/SimPlayer.h"

#include <algorithm>
#include <stdexcept>

namespace QvSim
{

namespace
{
template <class Record>
const Record& Expect(const Data::DataGroup<Record>& group, const std::string& id)
{
    const Data::Record<Record> record = group.TryGet(id);
    if (!record)
        throw std::runtime_error(Format("There is no record '{0}'", id));
    return *record;
}

BattleItem ItemOf(const Data::LoadoutItemInstanceRecipeData& item)
{
    return {Data::Text(item.ResId()), item.Level()};
}

BattlePlayer MakePlayer(int number, const std::string& recipeId, const std::string& loadoutId,
                        const Data::QvDataLibrary& library)
{
    const Data::AiRecipeData& recipe = Expect(library.AiRecipes, recipeId);
    const Data::LoadoutRecipeData& loadout = Expect(library.LoadoutRecipes, loadoutId);
    BattlePlayer player;
    // Each player is a team of his own, with the same number as the player.
    player.Number = player.Team = number;
    player.Computer = recipeId;
    player.BeginAs(recipe);
    player.Gorvald = ItemOf(*loadout.Gorvald());
    for (const auto* item : Data::Each(loadout.GorvaldAbilities()))
        player.Abilities.push_back(ItemOf(*item));
    for (const auto* item : Data::Each(loadout.Units()))
        player.Slugs.push_back(ItemOf(*item));
    for (const auto* item : Data::Each(loadout.Towers()))
        player.Buildings.push_back(ItemOf(*item));
    return player;
}

// Peace means that the three priorities of the first strategy add up to 0. A recipe without a
// first strategy doesn't count as peaceful.
bool BeginsInPeace(const std::string& recipeId, const Data::QvDataLibrary& library)
{
    const Data::AIStrategyData* first = Data::At(Expect(library.AiRecipes, recipeId).AiStrategies(), 0);
    return first && first->EconPriority() + first->UpgradePriority() + first->AttackPriority() == 0;
}
} // namespace

// A purchase carries the player's number itself; for the other three it comes from the owner of
// the entity. Any other kind of event gives 0, so a new kind of deed counts against a pause only
// once it is listed here.
int ActorOf(const SimEvent& event)
{
    const auto playerOf = [](const BaseEntity& entity) { return entity.Owner().GetPlayerOwner().PlayerNumber.Value; };
    if (const auto* purchase = event.As<EnergySpentEvent>())
        return purchase->PlayerNumber;
    if (const auto* arrival = event.As<SlugSpawnedEvent>())
        return playerOf(*arrival->Unit);
    if (const auto* move = event.As<GorvaldMovedEvent>())
        return playerOf(*move->Gorvald);
    if (const auto* retreat = event.As<GorvaldMovedToNexusEvent>())
        return playerOf(*retreat->Gorvald);
    return 0;
}

BattleFile OpponentMatch::File(const Data::QvDataLibrary& library) const
{
    BattleFile file;
    file.Map.Text = '"' + Map + '"';
    for (const int number : {1, 2})
        file.Players.push_back(MakePlayer(number, Recipes[static_cast<std::size_t>(number - 1)], Loadout, library));
    return file;
}

OpponentMatch::Result OpponentMatch::Play(const Data::ContentFolder& content, const Data::QvDataLibrary& library) const
{
    Battle battle(File(library), content, library);

    Result result;
    // Indexed by player number. Slot 0 takes the events that nobody caused, so ActorOf's answer
    // can be used as an index without a test.
    std::array<std::int64_t, 3> lastDeed{};
    // A last deed in the future keeps the opening out of the count. With Opening at 1800, frame
    // 600 gives 600 - 1800 = -1200, which never beats a LongestPause that starts at 0; frame 1900
    // without a deed gives 100.
    for (const int number : {1, 2})
        if (BeginsInPeace(Recipes[static_cast<std::size_t>(number - 1)], library))
            lastDeed[static_cast<std::size_t>(number)] = Opening;
    while (!battle.IsOver() && battle.Frame < FrameLimit) {
        battle.PlayFrame();
        // The comparison lets the mark only move forward: a deed in frame 600 leaves a mark of
        // 1800 where it is.
        for (const SimEvent* event : battle.World().Events.AllEvents())
            if (auto& last = lastDeed[static_cast<std::size_t>(ActorOf(*event))]; last < battle.Frame)
                last = battle.Frame;
        // Measured after every frame, so a pause that is still running when the battle ends counts
        // too.
        for (const int number : {1, 2})
            result.LongestPause =
                std::max(result.LongestPause, battle.Frame - lastDeed[static_cast<std::size_t>(number)]);
    }
    // Players are 1 and 2, so 3 minus the loser is the other one: loser 1 gives winner 2. Reaching
    // the frame limit gives 0.
    result.Winner = battle.IsOver() ? 3 - battle.Loser : 0;
    result.Frames = battle.Frame;
    result.Hash = StateHash(battle.World());
    return result;
}

} // namespace QvSim
