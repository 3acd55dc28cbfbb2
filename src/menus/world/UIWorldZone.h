#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "encounters/ArenaEncounterSetup.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

#include <functional>

struct WayIntoZone;

// A zone of the list: how hard it is, which slugs live there, and the way in, or what it waits for.
class UIWorldZone final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr Vector2 Size{300, 376};

    Data::Record<Data::WorldZoneData> Zone; // set by the template, like what follows
    ArenaEncounterSetup EncounterSetup;     // who waits there
    std::function<void(const UIWorldZone&)> OnPressed;
    SceneObject* Foot = nullptr; // for the button

    void Inject(Container& services) override;

private:
    void ShowState();
    void AddPrice(const WayIntoZone& way);
    void AskToUnlock();

    Container* _services = nullptr;
};

UIWorldZone& AddUIWorldZone(SceneObject& row, Data::Record<Data::WorldZoneData> zone,
                            std::function<void(const UIWorldZone&)> onPressed);

// Of a range of levels, against the player's: far too hard, hard, just right, or easy by now. On dark ground.
Color ColorOfLevels(int playerLevel, int minLevel, int maxLevel);
