/*
 * Gives unit tests a small running battle: two hostile teams with one player each on an open map.
 * A test changes Document or Kind and then calls Start, which builds the map, the simulation, the
 * teams and the players in that order. Until then Game is null, so World and the helpers that
 * spawn or step can't be used. Afterwards Group, Spawn and Guard bring in slugs, Step runs frames,
 * and EventsOf picks from the world's events.
 */
#pragma once
#include "data/QvDataLibrary.h"
#include "data/maps/TileTypeEncoder.h"
#include "schema/design_generated.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/TeamManager.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/maps/MapData.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"
#include "sim/world/MapSetup.h"
#include "sim/world/Simulation.h"

#include <gtest/gtest.h>

namespace QvSim
{

// A slug that shoots at whatever is an enemy, with an attack of 3 every second. Its projectile is fast.
struct Fighter : ISimSlugInstanceData {
    explicit Fighter(const std::string& id = "fighter")
    {
        ResourceId = id;
        CollisionRadius = Fixed::Ratio(2, 5);
        TowerMaxHealth = 40;
        TowerBuildTimeSeconds = 1;
        BuildTime = 2;
        BuildAmount = 2;
        MaxTrained = 3;
        SelfStats.MaxHealth.SetBaseValue(24);
        SelfStats.MoveSpeed.SetBaseValue(2);
        SelfStats.Attack.SetBaseValue(3);
        SelfStats.AttackRange.SetBaseValue(2);
        SelfStats.CooldownSeconds.SetBaseValue(1);
        SelfStats.GlobalCooldownSeconds.SetBaseValue(Fixed::Ratio(1, 2));
        SelfStats.Resistances.SetBaseValue(DamageMultiplier::One);
        // Has to follow the setters above, so that the linked stats get the same values.
        LinkedStats = SelfStats;
        AddAbility(SubjectFilterFlags::Agents | SubjectFilterFlags::Structures | SubjectFilterFlags::Gorvalds);
    }
    // Adds one more ability to those already there, aimed at enemies among the given subjects; the
    // constructor has added the first.
    void AddAbility(SubjectFilterFlags subjects, bool activelyReacquire = false)
    {
        flatbuffers::FlatBufferBuilder builder;
        const auto targets = Data::CreateTargetingData(builder, subjects, FactionFilterFlags::Enemies);
        const auto damage = Data::CreateStatDamageData(builder, 0, Data::CreateDamageMultiplyData(builder, 1));
        // FlatBuffers doesn't allow a table to be begun while another is open. So children are
        // finished first and their parents take the offsets: damage, then impact, projectile and
        // ability.
        Data::EntityImpactEffectDataBuilder impact(builder);
        impact.add_Damage(damage);
        const auto impactOffset = impact.Finish();
        Data::ProjectileDeliveryDataBuilder projectile(builder);
        projectile.add_Speed(100);
        projectile.add_EntityImpact(impactOffset);
        const auto projectileOffset = projectile.Finish();
        Data::UnitAbilityDataBuilder ability(builder);
        ability.add_ActivelyReacquireTarget(activelyReacquire);
        ability.add_Targets(targets);
        ability.add_Projectile(projectileOffset);
        builder.Finish(ability.Finish());
        Abilities.emplace_back(*flatbuffers::GetRoot<Data::UnitAbilityData>(builder.GetBufferPointer()), 1, _effects);
    }

private:
    StatusEffectGroup _effects;
};

// Two hostile teams, a player each, on a map where one can walk everywhere but where a test says otherwise.
class Battlefield : public testing::Test
{
protected:
    static constexpr int Wide = 40;
    static constexpr int Deep = 12;
    // A tenth has no exact binary fraction, so ten frames come close to one second without adding
    // up to it exactly.
    static constexpr Fixed FrameSeconds = Fixed::Ratio(1, 10);

    Battlefield()
    {
        // Set here and not in Start, so that constructors of derived fixtures and the tests
        // themselves can still change the document.
        Document.width = Wide;
        Document.depth = Deep;
        Document.tiles.assign(Wide * Deep, TileTypeEncoder::Encode(TileTerrainType::Path, {}, {}));
        // Each nexus stands one tile from its end of the map: x 1 and x 38 out of 0 to 39.
        Document.nexii = {{{1, 6}, 1, {}}, {{38, 6}, 2, {}}};
    }
    // Tiles lie row by row along z, so {3, 2} is 3 + 2 * 40 = 83, and an x of 40 would hit the
    // next row. Call it before Start, which builds the map from Document.
    void Block(int x, int z) { Document.tiles[static_cast<std::size_t>(x + z * Wide)] = 0; }

    void Start() // once the document is as the test wants it
    {
        Map = std::make_unique<MapData>(Document);
        Game = std::make_unique<Simulation>(Library, *Map);
        TeamManager& teams = *World().Managers.TeamManager;
        // The teams must exist before BringIn, as a player can't be introduced to an unknown team.
        teams.CreateTeam(1);
        teams.CreateTeam(2);
        // Mutual, since otherwise team 2 would stay neutral towards team 1.
        teams.Alliances.AddDeclaredBelligerent(1, 2, true);
        SpawnMapObjects(World());
        Left = &BringIn(1, 1);
        Right = &BringIn(2, 2);
        Game->Start();
        // Drops the events of the setup, so that a test sees what it causes itself.
        World().Events.ClearEvents();
    }
    SimPlayer& BringIn(int number, int team)
    {
        EncounterSetup::PlayerSetup setup;
        setup.PlayerNumber = number;
        setup.TeamNumber = team;
        setup.Loadout.Slugs.Add(Kind);
        // Reserves the number and introduces the player in one call; the number must not belong to
        // a player already.
        return World().Managers.TeamManager->ReserveAndIntroduce(setup);
    }
    SimWorld& World() { return Game->World; }

    UnitGroup& Group(SimPlayer& owner, int count, const ISimSlugInstanceData* kind = nullptr)
    {
        UnitGroup& group = *World().Managers.Groups->TrySpawnGroup(owner);
        // Kind is read at the call, so a test may change it between two groups.
        for (int i = 0; i < count; ++i)
            Spawn(owner, group, kind ? *kind : *Kind);
        return group;
    }
    UnitAgent& Spawn(SimPlayer& owner, UnitGroup& group, const ISimSlugInstanceData& kind)
    {
        return *World().Managers.Units->SpawnUnit(kind, kind.SelfStats, 0, owner, group);
    }
    // One slug that stays where it is.
    UnitAgent& Guard(SimPlayer& owner, double x, double y, const ISimSlugInstanceData* kind = nullptr)
    {
        UnitGroup& group = Group(owner, 1, kind);
        // These are positions and not tiles: 20, 6 is a corner of tile {20, 6}, whose centre is
        // 20.5, 6.5.
        group.SpawnGuarding({Fixed(x), Fixed(y)});
        return *group.Members().front();
    }
    void Step(int frames = 1)
    {
        // Counts up before the call, so the first frame is 1, and the numbers run on over several
        // calls of Step.
        for (int i = 0; i < frames; ++i)
            Game->ExecuteFrame(++Frame, FrameSeconds);
    }
    std::vector<SimEventType> EventsOf(std::initializer_list<SimEventType> wanted)
    {
        std::vector<SimEventType> types;
        // Keeps the world's order and any repeats, so that a test can compare a whole sequence.
        for (const SimEvent* event : World().Events.AllEvents())
            if (std::ranges::find(wanted, event->EventType) != wanted.end())
                types.push_back(event->EventType);
        return types;
    }

    std::shared_ptr<Fighter> Kind = std::make_shared<Fighter>();
    QvEd::SerializedMapData Document;
    Data::QvDataLibrary Library;
    std::unique_ptr<MapData> Map;
    // Members are destroyed from the last to the first, so the simulation goes before the map and
    // the library it was built from.
    std::unique_ptr<Simulation> Game;
    SimPlayer* Left = nullptr;
    SimPlayer* Right = nullptr;
    std::int64_t Frame = 0;
};

} // namespace QvSim
