/*
 * Walks through the state of a battle in one fixed order and hands each value to a teller: Hasher
 * adds them up to a single number, Writer keeps them as text with a name. Both take the same way
 * through TellWorld, so when two hashes differ, the lists from ReadState can show where, and
 * FirstDifference puts it in words. Each Enter needs its Leave, as Writer builds names from the
 * steps that are still open.
 */
#include "sim/battles/BattleState.h"

#include "base/Text.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/PlayerList.h"
#include "sim/state/TellState.h"
#include "sim/world/SimWorld.h"

#include <algorithm>
#include <cstring>

namespace QvSim
{

namespace
{
// Slugs are large and many: the hash would wait for each piece of them to come from far memory. Asks for those of the
// next ones while this one is added up.
void Prefetch(const UnitAgent& slug)
{
    // A prefetch is a hint that changes no value: a wrong guess here costs time, but can't alter
    // the hash.
    const auto ask = [](const auto&... members) { (__builtin_prefetch(&members), ...); };
    ask(slug, slug.Body, slug.Data, slug.Stats, slug.StatusEffects, slug.Movement, slug.Navigation,
        slug.ReachedDestination);
    constexpr std::size_t line = 64;
    const auto* abilities = reinterpret_cast<const std::byte*>(&slug.Abilities);
    // Asks once per 64 bytes: if an ability had 100, the two would take four requests, at 0, 64,
    // 128 and 192.
    for (std::size_t i = 0; i < 2 * sizeof(SlugAbility); i += line) // most slugs have two at most
        __builtin_prefetch(abilities + i);
}
// Taken for all other entities, where the overload for slugs doesn't fit.
void Prefetch(const BaseEntity&) {}

template <class Entity, class Teller>
void TellTable(Teller& teller, std::string_view name, SimWorld& world)
{
    const EntityTable<Entity>& table = world.EntityTables.Table<Entity>();
    teller.Enter(name);
    TellState(teller, table);
    for (int i = 0; i < table.Count(); ++i) {
        const Entity& entity = table[i];
        // Two ahead, so that memory has the time of a whole entity to answer. Of five rows the
        // last is asked for at i = 2.
        if (i + 2 < table.Count())
            Prefetch(table[i + 2]);
        teller.Enter(entity.Ref);
        TellState(teller, entity.Ref);
        TellState(teller, entity.Position);
        TellState(teller, entity);
        teller.Leave();
    }
    teller.Leave();
}

template <class Teller>
void TellWorld(Teller& teller, SimWorld& world)
{
    // The order is part of the hash, because Hasher multiplies each value by the key of its place.
    // Devices that compare hashes need the same order here and the same order of rows in each
    // table.
    TellTable<Nexus>(teller, "Nexus", world);
    TellTable<ResourcePatch>(teller, "ResourcePatch", world);
    TellTable<ResourceGeyser>(teller, "ResourceGeyser", world);
    TellTable<TowerSlot>(teller, "TowerSlot", world);
    TellTable<WorkerAgent>(teller, "WorkerAgent", world);
    TellTable<UnitAgent>(teller, "UnitAgent", world);
    TellTable<ResourceExtractor>(teller, "ResourceExtractor", world);
    TellTable<UnitTower>(teller, "UnitTower", world);
    TellTable<DefenseTower>(teller, "DefenseTower", world);
    TellTable<SimpleProjectile>(teller, "SimpleProjectile", world);
    TellTable<EffectDispenser>(teller, "EffectDispenser", world);
    TellTable<UnitGroup>(teller, "UnitGroup", world);
    TellTable<Gorvald>(teller, "Gorvald", world);
    const auto tell = [&teller](std::string_view name, const auto& value) {
        teller.Enter(name);
        TellState(teller, value);
        teller.Leave();
    };
    tell("Gorvalds to come", *world.Managers.Gorvalds);
    for (const auto& team : world.Managers.TeamManager->ActiveTeams())
        tell("Team " + team->TeamNumber.ToString(), *team);
    for (const auto& player : world.Players->AllPlayers())
        tell("Player " + player->PlayerNumber.ToString(), *player);
}

// A sum of products with a key of its own for each place: one value that differs always changes it, and the products
// don't wait for each other.
class Hasher
{
public:
    template <std::integral Number>
    void Tell(Number number)
    {
        // The step is even and the start is 1. An odd factor can be undone modulo 2^64, so two
        // different numbers in the same place never add the same product.
        _key += 0x9E3779B97F4A7C14; // stays odd
        _sum += static_cast<std::uint64_t>(number) * _key;
    }
    void Tell(std::int32_t x, std::int32_t y)
    {
        // Through uint32 first, or the sign of a negative y would spread over x: (1,-1) becomes
        // 0x00000001FFFFFFFF.
        Tell(std::uint64_t{static_cast<std::uint32_t>(x)} << 32 | static_cast<std::uint32_t>(y));
    }
    void Tell(std::string_view text)
    {
        // The length goes first, so that "ab", "c" and "a", "bc" don't tell the same row of
        // values.
        Tell(text.size());
        if (text.size() < Stride) {
            for (const unsigned char letter : text) // plain ones have a sign on some devices
                Tell(letter);
            return;
        }
        // Eight letters at a time; the last piece is counted from the end and may overlap the one
        // before. 20 letters are read from 0, 8 and 12, and 16 from 0 and 8.
        for (std::size_t i = 0; i + Stride < text.size(); i += Stride)
            Tell(Letters(text.data() + i));
        Tell(Letters(text.data() + text.size() - Stride));
    }
    void TellSummary(const DynamicStatBag& stats) { Tell(stats.Summary); }
    void Enter(const auto&) {}
    void Leave() {}
    // The key stands for how many values were told: a zero at the end leaves the sum as it is but
    // moves the key, and so changes the result.
    std::uint64_t Result() const { return (_sum ^ _sum >> 29) * 0xBF58476D1CE4E5B9 ^ _key; }

private:
    static constexpr std::size_t Stride = sizeof(std::uint64_t);
    static std::uint64_t Letters(const char* text)
    {
        std::uint64_t letters = 0;
        // Copied, since the letters may start at an address that a 64-bit number must not have.
        std::memcpy(&letters, text, sizeof letters);
        return letters;
    }

    std::uint64_t _key = 1;
    std::uint64_t _sum = 0;
};

class Writer
{
public:
    template <std::integral Number>
    void Tell(Number number)
    {
        Fields.push_back({Path(), ToText(static_cast<std::int64_t>(number))});
    }
    void Tell(std::int32_t x, std::int32_t y) { Fields.push_back({Path(), Format("({0},{1})", x, y)}); }
    void Tell(std::string_view text) { Fields.push_back({Path(), std::string(text)}); }
    void Enter(std::string_view name) { _path.emplace_back(name); }
    void Enter(std::size_t place) { _path.push_back(Format("[{0}]", place)); }
    void Enter(EntityRef ref) { _path.push_back(ToText(ref.GlobalId)); }
    void Leave() { _path.pop_back(); }
    std::vector<StateField> Fields;

private:
    std::string Path() const
    {
        std::string text;
        // An index follows without a dot: the steps "UnitAgent", "42" and "[1]" give
        // "UnitAgent.42[1]".
        for (const std::string& step : _path)
            text += (text.empty() || step.front() == '[' ? "" : ".") + step;
        return text;
    }
    std::vector<std::string> _path;
};
} // namespace

std::uint64_t FullStateHash(SimWorld& world)
{
    Hasher hasher;
    TellWorld(hasher, world);
    return hasher.Result();
}

std::vector<StateField> ReadState(SimWorld& world)
{
    Writer writer;
    TellWorld(writer, world);
    // A member of a local is not moved by itself on return: without std::move the whole list would
    // be copied.
    return std::move(writer.Fields);
}

std::string FirstDifference(const std::vector<StateField>& one, const std::vector<StateField>& other)
{
    // Stops at the end of the shorter list, so equal lists are those where both have come to their
    // end.
    const auto [here, there] = std::ranges::mismatch(one, other);
    if (here == one.end() && there == other.end())
        return {};
    if (here == one.end() || there == other.end())
        return Format("{0} is missing on one side", (here == one.end() ? *there : *here).Name);
    // Names come before values: after an entity that one side lacks, the fields no longer pair up,
    // and comparing their values would mislead.
    if (here->Name != there->Name)
        return Format("{0} stands where the other has {1}", here->Name, there->Name);
    return Format("{0} is {1}, and {2} for the other", here->Name, here->Value, there->Value);
}

} // namespace QvSim
