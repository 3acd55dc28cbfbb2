#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "engine/scene/Component.h"

class LocalProfile;

// The zones that are worth the player's while, of all caverns that are open.
class UIWorldZoneContainer final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* ZoneContainer = nullptr; // set by the template

    void Fill();

    void Inject(Container& services) override { _services = &services; }
    void OnEnable() override { Fill(); }

    // Sorted: cavern by cavern, bosses last.
    static std::vector<Data::Record<Data::WorldZoneData>> ZonesFor(const LocalProfile& profile,
                                                                   const Data::QvDataLibrary& library);

private:
    Container* _services = nullptr;
};

UIWorldZoneContainer& AddUIWorldZoneContainer(SceneObject& place); // fills it
