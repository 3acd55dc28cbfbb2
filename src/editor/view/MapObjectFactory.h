/*
 * Mirrors the map's objects as children of this component's scene object. Events lead to Show and
 * Hide, which keep the two lookup tables at the end of the class in step with what is on the
 * screen. The Build overloads only fill a scene object that Show has made.
 */
#pragma once
#include "data/maps/MapObject.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

#include <unordered_map>

class ArenaAssetLibrary;
struct GameAssetsScriptable;

namespace QvEd
{
class MapEditorEnvironmentProvider;
class MapEditorSession;

// Shows what stands on the map, with labels for what can't be seen in a battle, and follows all its changes.
class MapObjectFactory final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;

private:
    void Show(const MapObjectBase& object); // as its record is now
    void Hide(const MapObjectBase& object);
    void ReloadAllProps();
    void UpdatePropHeights();
    void StandOnTile(const MapObjectProp& prop);

    // Show picks the overload by the type of the record's Data, so a new kind of object needs one
    // of its own.
    void Build(SceneObject& object, const QvSim::MODNexus& nexus);
    void Build(SceneObject& object, const QvSim::MODBuildSlot& slot);
    void Build(SceneObject& object, const QvSim::MODResourceGeyser& geyser);
    void Build(SceneObject& object, const QvSim::MODGorvaldArea& area);
    void Build(SceneObject& object, const QvSim::MODProp& prop);
    void Build(SceneObject& object, const QvSim::MODWaypoint& waypoint);
    // Player 0 means that it is kept for no one in particular.
    void AddOwner(SceneObject& object, int team, int player = 0, int row = 0);
    void AddLabel(SceneObject& object, const std::string& text, const Color& plate, int row = 0);
    const Color& ColorOf(int team, int player = 0) const;

    MapEditorSession* _session = nullptr;
    MapEditorEnvironmentProvider* _environment = nullptr;
    const ArenaAssetLibrary* _library = nullptr;
    const GameAssetsScriptable* _assets = nullptr;
    // The records belong to the map. Hide reads the coordinate of a record, so it has to run while
    // that still exists.
    std::unordered_map<const MapObjectBase*, SceneObject*> _shown;
    // Holds props alone, by the tile they stand on; each must also be in _shown.
    std::unordered_multimap<std::uint32_t, const MapObjectProp*> _propsByTile;
};
} // namespace QvEd
