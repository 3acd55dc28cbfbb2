#include "encounters/CampaignPlayer.h"

#include "base/Files.h"
#include "base/Random.h"
#include "base/SimulationLCG.h"
#include "data/ContentFolder.h"
#include "data/items/WeightedRandomBag.h"
#include "data/maps/SerializedMapData.h"
#include "encounters/BattleRequest.h"
#include "encounters/CampaignProgress.h"
#include "encounters/WorldZoneEncounterGenerator.h"
#include "schema/design_generated.h"
#include "sim/maps/MapData.h"

#include <filesystem>
#include <map>
#include <ranges>
#include <unistd.h>

namespace
{
// Those that may come along: the best first, of equals the newest, and of each kind one.
template <class Item>
std::vector<std::shared_ptr<Item>> BestOf(const LocalInventory::Items<Item>& owned, int playerLevel)
{
    std::multimap<int, std::shared_ptr<Item>> ranked;
    for (const auto& item : owned)
        if (item->ItemDef.ItemLevel <= playerLevel)
            ranked.emplace(item->ItemDef.EffectiveLevel(), item);
    std::vector<std::shared_ptr<Item>> best;
    for (const auto& [rank, item] : ranked | std::views::reverse)
        if (std::ranges::none_of(
                best, [&](const auto& other) { return other->ItemDef.ResourceId == item->ItemDef.ResourceId; }))
            best.push_back(item);
    return best;
}
} // namespace

CampaignPlayer::Folder::Folder()
    : Before(Files::PlayerFolder()),
      Path(std::filesystem::temp_directory_path() / ("campaign_player_" + std::to_string(getpid())))
{
    std::filesystem::remove_all(Path);
    Files::SetPlayerFolder(Path);
}

CampaignPlayer::Folder::~Folder()
{
    Files::SetPlayerFolder(Before);
    std::filesystem::remove_all(Path);
}

CampaignPlayer::CampaignPlayer(const Data::ContentFolder& content, const Data::QvDataLibrary& library,
                               std::int32_t seed)
    : _content(content), _library(library)
{
    Random::Seed(seed);
    BagRandom::Seed(seed);
    SimulationLCG::Seed(seed + 1); // 0 would be another one each time
    _operations.FinishAll();       // nothing waits from now on
    _save.TryCreate().Forget();
    _operations.SetupProfile();
    _operations.SaveFirstLoadout();
}

CampaignPlayer::~CampaignPlayer() = default;

QvSim::EncounterSetup CampaignPlayer::Meet(const Data::LevelSetupData& level) const
{
    return Request(_encounters.GenerateArenaConfig(_profile, level));
}

QvSim::EncounterSetup CampaignPlayer::Meet(const Data::WorldZoneData& zone) const
{
    const PlayerItemLoadout loadout(_profile.Inventory.Loadouts.AllSavedLoadouts().front(), _profile.Inventory, _items);
    return Request(
        _encounters.GenerateArenaConfig(Data::Text(zone.EnvId()), _profile.PlayerLevel(),
                                        WorldZoneEncounterGenerator(_profile, _library).GenerateEncounter(zone),
                                        _encounters.WithTower(loadout, _profile.PlayerLevel())));
}

QvSim::EncounterSetup CampaignPlayer::Request(ArenaConfig battle) const
{
    const auto map = QvEd::ReadMapDocument(_content.Read("JsonMaps/" + battle.Setup.MapId));
    if (!map)
        throw std::runtime_error(battle.Setup.MapId + ": " + map.Why());
    battle.Setup.MapData = QvSim::MapData::Own(*map);
    return MakeBattleRequest(battle, _library);
}

void CampaignPlayer::Win(const Data::LevelSetupData& level)
{
    const std::string id = Data::Text(level.LevelId());
    const auto island = FindIsland(id, _library);
    if (!island)
        return; // a level for developers, which gives nothing
    _operations.FinishLevel(!_profile.HasCompletedNodeId(id), *island, level, level.AiLevel(), 0, true).Forget();
    Equip();
}

void CampaignPlayer::Win(const Data::WorldZoneData& zone)
{
    _operations.FinishLevel(zone, std::clamp(_profile.PlayerLevel(), zone.MinLevel(), zone.MaxLevel()), 0).Forget();
    Equip();
}

void CampaignPlayer::Equip()
{
    const int level = _profile.PlayerLevel();
    PlayerItemLoadout loadout;
    loadout.SetGorvald(BestOf(_profile.Inventory.AllGorvalds(), level).front(), _items);
    std::vector<std::shared_ptr<SlugItemInstance>> helpers; // one is enough, while there are fighters
    for (const auto& slug : BestOf(_profile.Inventory.AllSlugs(), level)) {
        if (slug->Archetype == Data::UnitArchetypeType::CasterHealer ||
            slug->Archetype == Data::UnitArchetypeType::CasterBuffer)
            helpers.push_back(slug);
        if (helpers.size() < 2 || slug != helpers.back())
            loadout.Slugs.TryAdd(slug);
    }
    for (const auto& slug : helpers)
        loadout.Slugs.TryAdd(slug); // refused when it is there, or when there is no room
    for (const auto& tower : BestOf(_profile.Inventory.AllBuildings(), level))
        loadout.Buildings.TryAdd(tower);
    _operations.SaveLoadout(0, loadout).Forget();
}
