#pragma once
#include "engine/draw/Picture.h"

#include <string>
#include <vector>

class Assets;
namespace Data
{
struct ArenaEnvironmentData;
}

// The props of an environment, and how high they stand on each terrain.
struct SinglePropData {
    struct Template {
        std::string Name;
        PicturePtr Picture;
        float Size;   // in tiles, from its feet to its top
        float Shadow; // its radius; 0: it lies flat
        float Sways;  // degrees to either side
    };

    SinglePropData(Assets& assets, const Data::ArenaEnvironmentData& environment);

    const Template& Find(int propSlotIndex) const; // the first for an unknown one, and a line in the log
    float HeightOn(std::uint16_t encodedTile) const;

    std::string Tileset;
    std::vector<Template> PropTemplates; // by the number that maps store
    float PitHeight;
    float PathHeight;
    float GroundHeight;
    float CliffHeight;
};
