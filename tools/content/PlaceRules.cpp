#include "PlaceRules.h"

#include "data/Record.h"
#include "schema/places_generated.h"

#include <stdexcept>

namespace
{
std::vector<std::string> PicturesOf(const Data::ArenaEnvironmentData& environment)
{
    std::vector<std::string> pictures;
    const std::string folder = environment.TileFolder()->str();
    for (const auto* tiles :
         {environment.GroundTiles(), environment.PathTiles(), environment.PitTiles(), environment.CliffTiles()})
        for (const Data::TileVariantData* tile : *tiles)
            pictures.push_back(folder + tile->Tile()->str());
    for (const char* terrain : {"path", "pit", "cliff"})
        for (const char* corners : {"_0001", "_0011", "_0110", "_0111"})
            pictures.push_back(folder + terrain + corners);
    for (const Data::PropTemplateData* prop : *environment.PropTemplates())
        pictures.push_back(prop->Picture()->str());
    return pictures;
}

void ExpectPoints(const flatbuffers::Vector<float>& numbers, std::size_t least, const std::string& where)
{
    if (numbers.size() % 2 != 0 || numbers.size() < 2 * least)
        throw std::runtime_error(where + " takes pairs of numbers, and at least " + std::to_string(least));
}

std::vector<std::string> PicturesOf(const Data::PlaceData& place, const std::string& file)
{
    for (const Data::PlaceShapeData* shape : *place.Ground())
        ExpectPoints(*shape->Points(), shape->Width() > 0 ? 2 : 3, file + ": Points");
    ExpectPoints(*place.Square(), 3, file + ": Square");
    std::vector<std::string> pictures;
    for (const Data::PlaceObjectData* thing : *place.Objects()) {
        if (thing->Picture())
            pictures.push_back(thing->Picture()->str());
        if (thing->SteamsAt())
            ExpectPoints(*thing->SteamsAt(), 1, file + ": SteamsAt");
    }
    return pictures;
}

// Who sells must have something to sell, to beginners too.
void CheckShop(const Data::ShopConfigData& shop, const std::string& file)
{
    for (const Data::ShopContentsData* set : *shop.Contents())
        for (const auto* generators : {set->SpecificItemGenerators(), set->GambleItemGenerators()})
            for (const Data::ShopItemGeneratorData* wanted : Data::Each(generators)) {
                if (wanted->MinNum() > wanted->MaxNum())
                    throw std::runtime_error(file + ": MaxNum is below MinNum");
                if (wanted->MaxDeltaLevel() < std::max<std::int32_t>(0, wanted->MinDeltaLevel()))
                    throw std::runtime_error(file + ": MaxDeltaLevel has to be 0 or more, and not below MinDeltaLevel");
            }
}
} // namespace

std::vector<std::string> PicturesNeededBy(const std::string& recordType, const std::string& record,
                                          const std::string& file)
{
    if (recordType == "ArenaEnvironmentData")
        return PicturesOf(*Data::Load<Data::ArenaEnvironmentData>(record, file));
    if (recordType == "PlaceData")
        return PicturesOf(*Data::Load<Data::PlaceData>(record, file), file);
    if (recordType == "ShopConfigData")
        CheckShop(*Data::Load<Data::ShopConfigData>(record, file), file);
    return {};
}
