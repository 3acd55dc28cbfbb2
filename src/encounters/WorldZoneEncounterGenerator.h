#pragma once
#include "encounters/ArenaEncounterSetup.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/instances/ItemInstanceFactory.h"
#include "profile/LocalProfile.h"

// Makes up the battles of a world zone: one of its encounters, at a level that grows with the player and with the
// bosses beaten in its cavern, against opponents that are rolled anew each time.
class WorldZoneEncounterGenerator
{
public:
    WorldZoneEncounterGenerator(ILocalProfile& profile, const Data::QvDataLibrary& library)
        : _profile(profile), _library(library), _generator(library), _items(library)
    {
    }

    // Throws std::runtime_error for a zone without encounters.
    ArenaEncounterSetup GenerateEncounter(const Data::WorldZoneData& zone) const;

private:
    int EncounterLevel(const Data::WorldZoneData& zone) const;
    // `character` is an encounter or one of its extra characters: they describe an opponent alike.
    template <class Character>
    ArenaPlayerBehaviourConfig CreateCharacterConfig(const Character& character, const Data::WorldZoneData& zone,
                                                     int encounterLevel, QvSim::TeamNumber team) const;
    PlayerItemLoadout RollLoadout(const std::vector<std::string>& slugIds,
                                  const std::vector<std::string>& specialSlugIds, int encounterLevel) const;

    ILocalProfile& _profile;
    const Data::QvDataLibrary& _library;
    ItemDefGenerator _generator;
    ItemInstanceFactory _items;
};
