/*
 * Places the props of a map from a fixed table of eight kinds and rolls the soft ones to and fro.
 * PlaceAll finds the picture folder and calls Place for each prop, which notes in _swaying those
 * that Update has to move. Inject must come first, since Place loads pictures through the
 * container and Update reads the clock.
 */
#include "stage/ground/ArenaPropManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/maps/MapData.h"
#include "stage/ground/ObjectTransformRandomizer.h"

#include <array>

namespace
{
// Picture serves both as the file's name in the folder of the environment and as the name of the
// object.
struct Kind {
    const char* Picture;
    float Height;
    float Shadow; // its radius; 0: it lies flat
    float Sways;  // degrees to either side
};
// By the number that maps store.
constexpr std::array<Kind, 8> Kinds{{{"bush", 1.4f, 0.6f, 1.5f},
                                     {"rock", 1.4f, 0.6f, 0},
                                     {"mushrooms", 1.3f, 0.4f, 1},
                                     {"crystal", 1.5f, 0.5f, 0},
                                     {"flowers", 1.2f, 0, 3},
                                     {"stump", 1.2f, 0.5f, 0},
                                     {"tree", 1.9f, 0.6f, 2},
                                     {"pebbles", 1.2f, 0, 0}}};
} // namespace

void ArenaPropManager::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
}

void ArenaPropManager::PlaceAll(const QvSim::MapData& map, const std::string& environmentId)
{
    // Keeps what follows the first underscore: "land_forest" gives "forest". Without one, find
    // returns npos, and adding 1 wraps to 0, so the whole id is used.
    const std::string folder = "Pictures/props/" + environmentId.substr(environmentId.find('_') + 1) + "/";
    for (const QvSim::MODProp& prop : map.AllProps())
        Place(prop, folder);
}

void ArenaPropManager::Place(const QvSim::MODProp& prop, const std::string& folder)
{
    // A negative slot turns into a huge number here, so the one comparison below catches it too.
    // Such props become a bush, the first of the table, and the error is logged for each.
    const std::size_t index = std::size_t(prop.PropSlotIndex);
    const bool isKnown = index < Kinds.size();
    if (!isKnown)
        Log::Error("MISSING PROP FOUND IN TILESET: " + folder + "! Reverting to default prop.");
    const Kind& kind = Kinds[isKnown ? index : 0];
    Object().AddChild(kind.Picture, [&](SceneObject& object) {
        // Half a tile is added to stand in the middle: tile 3 gives 3.5.
        object.SetPosition({float(prop.TileX) + 0.5f, 0, float(prop.TileZ) + 0.5f});
        if (prop.PropRotation >= 180)
            object.SetLocalScale({-1, 1, 1});
        auto& variety = object.Add<ObjectTransformRandomizer>();
        variety.LeastScale = 0.85f;
        variety.MostScale = 1.15f;
        variety.DoScaleRotate();
        if (kind.Shadow > 0)
            RingRenderer::AddShadow(object, kind.Shadow);
        auto& sprite =
            object.Add<SpriteRenderer>(_services->Get<Assets>().Get<Picture>(folder + kind.Picture), kind.Height);
        // The phase grows by 1.05 from one tile to the next along X and by 0.35 along Z, so
        // neighbours sway one after another. Only the pointer is kept, so the sprite has to live
        // as long as Update runs.
        if (kind.Sways > 0)
            _swaying.push_back({&sprite, float(prop.TileX * 3 + prop.TileZ) * 0.35f, kind.Sways});
    });
}

void ArenaPropManager::Update()
{
    _time += _clock->FrameTime();
    // One sway there and back takes about 4.8 seconds, 2 pi / 1.3. A tree rolls between -2 and 2
    // degrees. The roll is set, not added to, so nothing drifts.
    for (const Swaying& prop : _swaying)
        prop.Sprite->Roll = prop.Degrees * std::sin(_time * 1.3f + prop.Phase);
}
