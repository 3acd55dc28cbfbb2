#pragma once
#include "data/QvDataLibrary.h"
#include "profile/LocalProfile.h"

// What the player does next. All that points at it or leads there asks here.
struct NextStep {
    enum class Kind {
        Nothing, // all is won
        Stage,   // of an island
        Zone,    // of the cavern in which the player is
        Story,   // which has to be heard before the next zone there opens
        Cavern   // another one, with something left to do
    };
    Kind What = Kind::Nothing;
    std::string Id; // of the level, the zone, the story or the cavern

    bool operator==(const NextStep&) const = default;

    // The campaign goes first, as long as the player is strong enough for it.
    static NextStep Find(ILocalProfile& profile, const Data::QvDataLibrary& library);
};

// The easier ones first.
std::vector<Data::Record<Data::WorldCavernData>> CavernsInOrder(const Data::QvDataLibrary& library);
