#include "data/json/RecordMatches.h"

#include "base/LetterCase.h"
#include "base/Text.h"
#include "data/IsletName.h"
#include "data/maps/SerializedMapData.h"
#include "schema/design_generated.h"

#include <algorithm>
#include <set>

namespace Data
{
namespace
{
using Names = std::set<std::string>;

class Matcher
{
public:
    explicit Matcher(const std::map<std::string, Bytes>& assets) : _assets(assets)
    {
        ForEach<PlaceData>("CavernHubs/", [this](const std::string& address, const PlaceData& place) {
            _home = address;
            for (const auto* thing : *place.Objects()) {
                _things.insert(thing->Name()->str());
                _told.insert(Text(thing->Story()));
            }
        });
    }

    std::set<Mismatch> Found;

    void CheckAll()
    {
        std::map<std::string, int> onIslands;
        ForEach<IslandData>("Islands/", [&](const std::string&, const IslandData& island) {
            Names levels;
            for (const auto* id : Each(island.LevelIds()))
                onIslands[id->str()] += levels.insert(id->str()).second;
        });
        ForEach<LevelSetupData>("Levels/", [&](const std::string& address, const LevelSetupData& level) {
            const std::string id = Text(level.LevelId());
            if (const int count = onIslands[id]; count > 1)
                Note(address, "several islands name it among their LevelIds, and it can only stand on one");
            else if (count == 0 && !id.starts_with("level_horde")) // those are for developers
                NoteMissing("Islands/", address, "no island names it among its LevelIds, so nobody would come to it");
            CheckLook(address, Text(level.MapId()), Text(level.EnvId()));
            CheckOpponent(address, level);
            CheckStories(address, level);
        });
        ForEach<LoadoutRecipeData>("LoadoutRecipes/",
                                   [this](const std::string& address, const LoadoutRecipeData& loadout) {
                                       CheckLevels<UnitAgentData>(address, "SlugAgents/", loadout.Units());
                                       CheckLevels<DefenseTowerData>(address, "DefenseTowers/", loadout.Towers());
                                       CheckAbilities(address, loadout);
                                   });
        ForEach<WorldZoneData>("WorldZones/", [this](const std::string& address, const WorldZoneData& zone) {
            for (const auto* encounter : Each(zone.Encounters()))
                CheckLook(address, Text(encounter->MapId()), Text(zone.EnvId()));
            CheckWayInto(address, zone);
            CheckStories(address, zone);
            if (Text(zone.CavernToUnlock()) != Text(zone.CavernId()))
                _unlocked.insert(Text(zone.CavernToUnlock()));
        });
        CheckCaverns();
        Names ofRealms;
        ForEach<RealmData>("Realms/", [&](const std::string&, const RealmData& realm) {
            for (const auto* id : Each(realm.IslandIds()))
                ofRealms.insert(id->str());
        });
        ForEach<IslandData>("Islands/", [&](const std::string& address, const IslandData& island) {
            const std::string id = Text(island.IslandId()), name = IsletOf(id);
            if (!ofRealms.contains(id))
                NoteMissing("Realms/", address, "no realm names it among its IslandIds");
            if (!_things.contains(name))
                NoteMissingThing(name);
            if (Names before; AddIslandsBefore(id, before), before.contains(id))
                Note(address, "its RequiredIslands lead back to it, so it would stay shut");
        });
    }

private:
    template <class T>
    Record<T> Find(const std::string& address) const
    {
        const auto found = _assets.find(address);
        return found == _assets.end() || found->second.empty() ? nullptr : Load<T>(found->second, address);
    }
    template <class T, class Visit>
    void ForEach(const std::string& folder, Visit visit) const
    {
        for (auto next = _assets.lower_bound(folder); next != _assets.end() && next->first.starts_with(folder); ++next)
            if (!next->second.empty())
                visit(next->first, *Load<T>(next->second, next->first));
    }
    void Note(const std::string& address, const std::string& why) { Found.insert({address, why}); }
    // For what no asset of the folder has: one that can't be read may have it.
    void NoteMissing(const std::string& folder, const std::string& address, const std::string& why)
    {
        const auto isUnread = [&folder](const auto& asset) {
            return asset.first.starts_with(folder) && asset.second.empty();
        };
        if (std::ranges::none_of(_assets, isUnread))
            Note(address, why);
    }
    void NoteMissingThing(const std::string& name)
    {
        NoteMissing("CavernHubs/", _home, Format("nobody could go to {0}: an object with this Name is missing", name));
    }

    // After all zones: their bosses open caverns.
    void CheckCaverns()
    {
        std::vector<std::string> locked;
        ForEach<WorldCavernData>("WorldCaverns/", [&](const std::string& address, const WorldCavernData& cavern) {
            for (const auto* id : Each(cavern.ZoneIds()))
                if (!_assets.contains("WorldZones/" + id->str()) && !_told.contains(id->str()))
                    NoteMissing("CavernHubs/", _home,
                                Format("no object tells the Story {0}: what stands behind it in {1} would stay shut",
                                       id->str(), address));
            if (!_unlocked.contains(Text(cavern.CavernId())) && !cavern.Purchasable())
                locked.push_back(address);
        });
        for (const std::string& address : locked)
            if (locked.size() > 1)
                NoteMissing("WorldZones/", address,
                            "no boss has it as CavernToUnlock, which all caverns need but the first");
    }

    // All that have to be won before this one opens.
    void AddIslandsBefore(const std::string& id, Names& before) const
    {
        if (const auto island = Find<IslandData>("Islands/" + id))
            for (const auto* required : Each(island->RequiredIslands()))
                if (before.insert(required->str()).second)
                    AddIslandsBefore(required->str(), before);
    }

    const QvEd::SerializedMapData* FindMap(const std::string& id)
    {
        const auto [map, isNew] = _maps.try_emplace(id);
        if (const auto text = _assets.find("JsonMaps/" + id); isNew && text != _assets.end())
            if (auto read = QvEd::ReadMapDocument(text->second))
                map->second = *read;
        return map->second ? &*map->second : nullptr;
    }

    // Maps name their props by numbers.
    void CheckLook(const std::string& address, const std::string& mapId, const std::string& environmentId)
    {
        const QvEd::SerializedMapData* map = FindMap(mapId);
        const auto environment = Find<ArenaEnvironmentData>("ArenaEnvironments/" + environmentId);
        if (!map || !environment || map->props.empty())
            return;
        const int greatest = std::ranges::max(map->props, {}, &QvSim::MODProp::PropSlotIndex).PropSlotIndex;
        if (const int count = Len(environment->PropTemplates()); greatest >= count && count > 0)
            Note(address, Format("{0} has props with the PropSlotIndex {1}, but {2} has only {3} PropTemplates, and "
                                 "counts them from 0",
                                 mapId, greatest, environmentId, count));
    }

    // What the opponent of a level does by the clock takes places of its map, and slugs of its loadout.
    void CheckOpponent(const std::string& address, const LevelSetupData& level)
    {
        const std::string mapId = Text(level.MapId()), recipeId = Text(level.AiRecipeId());
        const std::string loadoutId = Text(level.AiLoadoutId());
        const QvEd::SerializedMapData* map = FindMap(mapId);
        const auto recipe = Find<AiRecipeData>("AiRecipes/" + recipeId);
        if (!recipe)
            return;
        Names slots, places;
        if (map) {
            for (const auto& slot : map->slots) {
                slots.insert(ToLower(slot.PositionId));
                places.insert(slot.PositionId);
            }
            for (const auto& geyser : map->resourcePatches)
                places.insert(geyser.PositionId);
            for (const auto& waypoint : map->waypoints)
                places.insert(waypoint.PositionId);
        }
        Names slugs;
        if (const auto loadout = Find<LoadoutRecipeData>("LoadoutRecipes/" + loadoutId))
            for (const auto* slug : Each(loadout->Units()))
                slugs.insert(Text(slug->ResId()));

        for (const auto* task : Each(recipe->AIScriptableTask())) {
            for (const auto* place : Each(task->WaypointIds()))
                if (map && !places.contains(place->str()))
                    Note(address, Format("its opponent {0} sends slugs to \"{1}\" (WaypointIds), but {2} has no place "
                                         "with this PositionId",
                                         recipeId, place->str(), mapId));
            if (const std::string place = Text(task->PositionId());
                map && !place.empty() && !slots.contains(ToLower(place)))
                Note(address, Format("its opponent {0} waits for what happens at \"{1}\" (PositionId), but {2} has no "
                                     "slot with this PositionId",
                                     recipeId, place, mapId));
            if (task->Task() == AITask::DisplayDialogue || slugs.empty()) // without any, it brings what chance gives
                continue;
            for (const auto* slug : Each(task->TaskParameters()))
                if (!slugs.contains(slug->str()))
                    Note(address, Format("its opponent {0} sends {1} (TaskParameters), which is not among the Units of "
                                         "{2}",
                                         recipeId, slug->str(), loadoutId));
        }
    }

    // Beyond its last Stats, an item is no stronger than there.
    template <class T, class Items>
    void CheckLevels(const std::string& address, const std::string& folder, const Items* items)
    {
        for (const auto* item : Each(items))
            if (const auto record = Find<T>(folder + Text(item->ResId())))
                if (const int count = Len(record->Stats()); count > 0)
                    if (const int greatest = At(record->Stats(), count - 1)->Level(); item->Level() > greatest)
                        Note(address, Format("{0} has Level {1}, but its Stats end at Level {2}", Text(item->ResId()),
                                             item->Level(), greatest));
    }

    // Those for which the Gorvald has no slot stay at home.
    void CheckAbilities(const std::string& address, const LoadoutRecipeData& loadout)
    {
        const std::string id = loadout.Gorvald() ? Text(loadout.Gorvald()->ResId()) : "";
        const int count = Len(loadout.GorvaldAbilities());
        if (const auto gorvald = Find<GorvaldData>("Gorvalds/" + id); gorvald && count > gorvald->Slots())
            Note(address, Format("GorvaldAbilities are {0}, but {1} has only {2} Slots", count, id, gorvald->Slots()));
    }

    // Whoever copies a record copies its stories, too.
    template <class Battle>
    void CheckStories(const std::string& address, const Battle& battle)
    {
        for (const auto* story : {battle.DialogueOnEnteringId(), battle.DialogueOnCombatEndId()})
            if (const std::string id = Text(story); !id.empty())
                if (const auto& [first, isNew] = _toldAt.try_emplace(id, address); !isNew)
                    Note(address, Format("{0} tells the story {1}, too, and players hear each one only once",
                                         first->second, id));
    }

    // One that no cavern lists is still being made.
    void CheckWayInto(const std::string& address, const WorldZoneData& zone)
    {
        const std::string id = Text(zone.ZoneId()), cavernId = Text(zone.CavernId());
        const auto cavern = Find<WorldCavernData>("WorldCaverns/" + cavernId);
        const bool isListed = cavern && std::ranges::any_of(Each(cavern->ZoneIds()),
                                                            [&id](const auto* listed) { return listed->str() == id; });
        if (cavern && !isListed && zone.Enabled())
            Note(address, Format("{0} doesn't name it among its ZoneIds, so it would stay shut", cavernId));
        if (isListed && !zone.Enabled())
            Note(address, Format("{0} names it, but Enabled is not true, so World would not show it", cavernId));
        if ((isListed || zone.Enabled()) && !_things.contains(id))
            NoteMissingThing(id);
    }

    const std::map<std::string, Bytes>& _assets;
    std::map<std::string, std::optional<QvEd::SerializedMapData>> _maps;
    std::string _home;                          // one of the places that players come home to
    Names _things, _told;                       // there: names of objects, and stories
    Names _unlocked;                            // caverns
    std::map<std::string, std::string> _toldAt; // stories, and before or after which battle
};
} // namespace

std::vector<Mismatch> FindMismatches(const std::map<std::string, Bytes>& assets)
{
    Matcher matcher(assets);
    matcher.CheckAll();
    return {matcher.Found.begin(), matcher.Found.end()};
}
} // namespace Data
