/*
 * Gives each object of the map a scene object and follows the map's events. A created or changed
 * object goes through Show, which removes the old scene object and lets the Build for its record
 * fill a new one, so a Build starts from an empty object and updates nothing. Props need more:
 * their height depends on the terrain, so they are also filed by tile and adjusted when that tile
 * or the environment's heights change.
 */
#include "editor/view/MapObjectFactory.h"

#include "editor/map/MapEditorEnvironmentProvider.h"
#include "editor/map/MapEditorSession.h"
#include "editor/view/MapLabel.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "stage/effects/TeamRing.h"
#include "stage/ground/ArenaProp.h"
#include "stage/ground/TileHelper.h"
#include "stage/rigs/GeyserScale.h"

using namespace QvSim;

namespace QvEd
{
namespace
{
constexpr Vector3 BelowIt{-0.5f, 0, -0.5f}; // on the screen: the tile's near corner

// Upright to the camera, on the ground.
void AddPlate(SceneObject& object, PicturePtr picture, float size)
{
    SceneObject& plate = object.AddChild("Plate");
    plate.SetLocalRotation(Quaternion::Euler(0, 45, 0));
    auto& art = plate.Add<SpriteRenderer>(std::move(picture), size);
    art.IsFlat = true;
    art.Layer = WorldLayer::Marks;
    art.Order = 1;
    art.Pivot = {0.5f, 0.5f};
}

std::uint32_t KeyOf(TileCoord coord)
{
    // X takes the upper 16 bits and Z the lower: (3, 5) becomes 3 * 65536 + 5 = 196613. The casts
    // to 16 bits keep a negative Z from spilling into X. Keys are unique as long as both
    // coordinates fit into 16 bits.
    return std::uint32_t(std::uint16_t(coord.X)) << 16 | std::uint16_t(coord.Z);
}

const char* NameOf(ResourcePatchAmount amount)
{
    switch (amount) {
    case ResourcePatchAmount::Small:
        return "SML";
    case ResourcePatchAmount::Medium:
        return "MED";
    case ResourcePatchAmount::Large:
        return "LRG";
    case ResourcePatchAmount::Infinite:
        return "INF";
    }
    return "???";
}
} // namespace

void MapObjectFactory::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _environment = &services.Get<MapEditorEnvironmentProvider>();
    _library = &services.Get<ArenaAssetLibrary>();
    _assets = &services.Get<GameAssetsScriptable>();
}

void MapObjectFactory::Start()
{
    MapObjectManager& objects = _session->Map().Objects;
    objects.OnCreated.Subscribe([this](const MapObjectBase& object) { Show(object); }).AddTo(*this);
    objects.OnChanged.Subscribe([this](const MapObjectBase& object) { Show(object); }).AddTo(*this);
    objects.OnRemoved.Subscribe([this](const MapObjectBase& object) { Hide(object); }).AddTo(*this);
    _environment->OnEnvironmentChanged.Subscribe([this] { ReloadAllProps(); }).AddTo(*this);
    _environment->OnHeightsChanged.Subscribe([this] { UpdatePropHeights(); }).AddTo(*this);
    _session->Map()
        .Tiles.OnTileChanged
        .Subscribe([this](TileCoord coord, std::uint16_t) {
            // Several props can share a tile, hence the range. The other kinds are built without a
            // look at the terrain and need nothing here.
            const auto [first, last] = _propsByTile.equal_range(KeyOf(coord));
            for (auto prop = first; prop != last; ++prop)
                StandOnTile(*prop->second);
        })
        .AddTo(*this);
    // What the map held before the subscriptions has sent no event that this object could hear, so
    // it is shown by hand.
    for (const MapObjectBase* object : objects.AllBaseObjects())
        Show(*object);
}

void MapObjectFactory::Show(const MapObjectBase& object)
{
    // Makes Show fit for new and changed objects alike: Hide does nothing for one that isn't shown
    // yet.
    Hide(object);
    const TileCoord coord = object.Coord();
    // The entry in _shown is filled only after the callback has returned, so a Build can't look
    // its object up there. The position is set before Build, which lets the one for props replace
    // it.
    _shown[&object] = &Object().AddChild(object.ObjectName(), [&](SceneObject& made) {
        made.SetLocalPosition(TileHelper::CenterOfTile(coord));
        VisitObject(object, [&](const auto& known) { Build(made, known.Data); });
    });
    if (const auto* prop = dynamic_cast<const MapObjectProp*>(&object)) {
        _propsByTile.emplace(KeyOf(coord), prop);
        // Has to wait until the object is in _shown, where StandOnTile looks it up.
        StandOnTile(*prop);
    }
}

void MapObjectFactory::Hide(const MapObjectBase& object)
{
    const auto shown = _shown.find(&object);
    if (shown == _shown.end())
        return;
    shown->second->Destroy();
    _shown.erase(shown);
    // The key comes from the object's present coordinate, so that must still be the one it was
    // shown with. Among props with the same key, the address finds the right one; for other kinds
    // nothing is found and nothing is erased.
    const auto [first, last] = _propsByTile.equal_range(KeyOf(object.Coord()));
    const auto prop = std::find_if(first, last, [&object](const auto& entry) { return entry.second == &object; });
    if (prop != last)
        _propsByTile.erase(prop);
}

void MapObjectFactory::ReloadAllProps()
{
    // Goes through the map's own list and not through _propsByTile, which Show changes with each
    // prop.
    for (const auto& prop : _session->Map().Objects.Props().All())
        Show(*prop);
}

void MapObjectFactory::UpdatePropHeights()
{
    // The scene objects stay and only their heights are set again, unlike in ReloadAllProps.
    for (const auto& prop : _session->Map().Objects.Props().All())
        StandOnTile(*prop);
}

void MapObjectFactory::StandOnTile(const MapObjectProp& prop)
{
    // Throws for a prop that isn't in _shown, so a prop must have been shown before its height is
    // set.
    _shown.at(&prop)->GetBelow<ArenaProp>(true)->SetHeight(_environment->Props(),
                                                           _session->Map().Tiles.GetTile(prop.Coord()));
}

const Color& MapObjectFactory::ColorOf(int team, int player) const
{
    // Static, because a reference to it is returned.
    static constexpr Color nobody = Look::Ink;
    const TeamColorScriptable& colors = _assets->TeamColors;
    if (team != TeamNumber::HomeTeam.Value && team != TeamNumber::AwayTeam.Value)
        return nobody;
    // Player 0 stands for the team as a whole and gets the team's colour.
    return (player > 0 ? colors.GetPlayerColor(team, player) : colors.TeamColors(team)).ColorChromeStrong;
}

void MapObjectFactory::AddLabel(SceneObject& object, const std::string& text, const Color& plate, int row)
{
    SceneObject& place = object.AddChild("Label");
    place.SetLocalPosition(BelowIt);
    auto& label = place.Add<MapLabel>();
    label.Row = row;
    label.Configure(text, plate);
}

// A slot that is kept for one player of the home team says for whom, in that player's colour.
void MapObjectFactory::AddOwner(SceneObject& object, int team, int player, int row)
{
    // For player 2 of the home team " (P2)" follows the team's number. Any other player number, or
    // another team, leaves the bare number, and ColorOf then gets player 0.
    const bool isKept = team == TeamNumber::HomeTeam.Value && (player == 1 || player == 2);
    AddLabel(object, std::to_string(team) + (isKept ? " (P" + std::to_string(player) + ")" : ""),
             ColorOf(team, isKept ? player : 0), row);
}

void MapObjectFactory::Build(SceneObject& object, const MODNexus& nexus)
{
    constexpr float height = 3.4f, feet = 0.04f;
    object.Add<SpriteRenderer>(_library->Sites.TryGet("nexus", ColorOf(nexus.TeamNumber)), height).Pivot.Y = feet;
    RingRenderer::AddShadow(object, 1.7f);
    AddOwner(object, nexus.TeamNumber);
}

void MapObjectFactory::Build(SceneObject& object, const MODBuildSlot& slot)
{
    constexpr float size = 1.55f, ring = 2.05f;
    // A lock counts only together with a team: a slot of team 0 shows the open mark even if
    // LockedToTeam is set.
    const bool isKept = slot.LockedToTeam && slot.TeamNumber != 0;
    AddPlate(object, FindPicture(Object(), isKept ? "Pictures/marks/slot_locked" : "Pictures/marks/slot"), size);
    // The same two teams for which ColorOf has colours; a slot of any other gets no ring.
    if (slot.TeamNumber == TeamNumber::HomeTeam.Value || slot.TeamNumber == TeamNumber::AwayTeam.Value)
        object.Add<TeamRing>(ring).Show(_assets->TeamColors.TeamColors(slot.TeamNumber));
    AddOwner(object, slot.TeamNumber, slot.LockedToPlayerNumOnTeam);
}

void MapObjectFactory::Build(SceneObject& object, const MODResourceGeyser& geyser)
{
    constexpr float height = 2.6f, feet = 0.07f;
    // Scales picture and shadow alike, so the shadow keeps fitting the patch.
    const float size = GeyserScale(geyser.Amount);
    object.Add<SpriteRenderer>(_library->Sites.TryGet("geyser", ColorOf(geyser.TeamNumber)), height * size).Pivot.Y =
        feet;
    RingRenderer::AddShadow(object, 0.9f * size);
    AddLabel(object, NameOf(geyser.Amount), Look::Paper);
    // Row 1 puts the owner below the amount, which has row 0; in the same row they would cover
    // each other.
    AddOwner(object, geyser.TeamNumber, 0, 1);
}

void MapObjectFactory::Build(SceneObject& object, const MODGorvaldArea& area)
{
    object.Add<SpriteRenderer>(FindPicture(Object(), "Pictures/hud/kind_gorvald"), 1.1f);
    AddOwner(object, area.TeamNumber);
}

void MapObjectFactory::Build(SceneObject& object, const MODProp& prop)
{
    // Takes back the tile's centre that Show has set, as ArenaProp gets the whole record,
    // coordinate included.
    object.SetLocalPosition({});
    ArenaProp::AddTo(object, prop, _environment->Props());
}

void MapObjectFactory::Build(SceneObject& object, const MODWaypoint& waypoint)
{
    object.Add<SpriteRenderer>(FindPicture(Object(), "Pictures/hud/flag"), 1.2f);
    // With an empty PositionId just the flag is seen, since MapLabel draws nothing for an empty
    // text.
    AddLabel(object, waypoint.PositionId, Look::Paper);
}
} // namespace QvEd
