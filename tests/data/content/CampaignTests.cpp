#include "data/ContentFolder.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <set>

using namespace Data;

namespace
{
class Campaign : public testing::Test
{
protected:
    ContentFolder Content = ContentFolder::FromEnvironment();
    std::unique_ptr<QvDataLibrary> Library = LoadLibrary(Content);

    void ExpectAssets(const std::string& shownBy, std::initializer_list<std::string> addresses)
    {
        for (const std::string& address : addresses)
            EXPECT_NO_THROW(Content.Read(address)) << "for " << shownBy;
    }

    void ExpectPictures(const std::string& shownBy, const ProjectileDeliveryData& projectile)
    {
        ExpectAssets(shownBy, {"Pictures/projectiles/" + Text(projectile.ResId())});
        ExpectPicture(shownBy, projectile.Dispenser());
    }

    void ExpectPicture(const std::string& shownBy, const EffectDispenserData* dispenser)
    {
        if (dispenser)
            ExpectAssets(shownBy, {"Pictures/areas/" + Text(dispenser->ResId())});
    }

    void ExpectEnvironment(const std::string& shownBy, const std::string& id)
    {
        const std::string prefix = "env_";
        ASSERT_TRUE(id.starts_with(prefix)) << shownBy;
        const std::string name = id.substr(prefix.size());
        ExpectAssets(shownBy, {"Pictures/tiles/" + name + "/path_0001", "Pictures/props/" + name + "/bush"});
    }
};
} // namespace

TEST_F(Campaign, HasAPictureForAllThatFights)
{
    for (const auto& [id, slug] : Library->SlugAgents.AllPairs()) {
        const std::string icon = "SlugIcons/" + id;
        const std::string tower = "Pictures/slug_towers/" + id;
        ExpectAssets(id, {icon, icon + "_team", icon + "_attack", tower, tower + "_team"});
        for (const UnitAbilityData* ability : Each(slug->Abilities()))
            ExpectPictures(id, *ability->Projectile());
    }
    for (const auto& [id, tower] : Library->DefenseTowers.AllPairs()) {
        ExpectAssets(id, {"DefenseTowers/Icon/" + id, "DefenseTowers/Icon/" + id + "_team"});
        for (const DefenseTowerAbilityData* ability : Each(tower->Abilities()))
            ExpectPictures(id, *ability->Projectile());
    }
    for (const std::string& id : Library->Gorvalds.AllKeys())
        ExpectAssets(id, {"Icons/Gorvalds/" + id, "Icons/Gorvalds/" + id + "_team", "Icons/Gorvalds/" + id + "_cast"});
    for (const auto& [id, ability] : Library->GorvaldAbilities.AllPairs()) {
        ExpectAssets(id, {"Icons/Abilities/" + id});
        ExpectPicture(id, ability->Dispenser());
    }
    for (const std::string& id : Library->StatusEffects.AllKeys())
        ExpectAssets(id, {"Pictures/status/" + id});
}

TEST_F(Campaign, HasGroundAndMusicForEveryBattle)
{
    for (const auto& [id, level] : Library->Levels.AllPairs()) {
        ExpectEnvironment(id, Text(level->EnvId()));
        ExpectAssets(id, {"Music/" + Text(level->BackgroundAudioId())});
    }
    for (const auto& [id, zone] : Library->WorldZones.AllPairs()) {
        ExpectEnvironment(id, Text(zone->EnvId()));
        for (const ZoneEncounterSetupData* encounter : Each(zone->Encounters()))
            ExpectAssets(id, {"Music/" + Text(encounter->BackgroundAudioId())});
    }
}

TEST_F(Campaign, LeadsToEveryLevelOnce)
{
    std::multiset<std::string> onIslands;
    for (const auto& [id, island] : Library->Islands.AllPairs())
        for (const flatbuffers::String* level : Each(island->LevelIds()))
            onIslands.insert(level->str());
    for (const std::string& id : Library->Levels.AllKeys())
        EXPECT_EQ(onIslands.count(id), id.starts_with("level_horde") ? 0u : 1u) << id; // those are for developers
}

TEST_F(Campaign, GivesABeginnersGorvaldAllItsAbilities)
{
    for (const auto& [id, gorvald] : Library->Gorvalds.AllPairs()) {
        int atOnce = 0;
        for (const GorvaldAbilityPoolData* pool : Each(gorvald->AbilityPool()))
            if (pool->MinRequiredLevel() <= 1)
                atOnce += Len(pool->Abilities());
        EXPECT_GE(atOnce, gorvald->Slots()) << id;
    }
}
