#pragma once
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

class CavernHubZone;
class HubLabels;
class Text;

// The name of a zone and how hard it is, where there is something to win, and what opens a beaten boss again. Others
// keep quiet until the player looks at them; then a locked one says what is missing.
class CavernHubZoneUI final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    CavernHubZone* Zone = nullptr; // set by the template, like what follows
    Text* TextName = nullptr;
    Text* LevelText = nullptr;
    SceneObject* IconLocked = nullptr;
    Text* LockedGrindMessage = nullptr;

    static Color GenerateColorFromLevelDiff(int playerLevel, int encounterLevel);

    void Inject(Container& services) override;

private:
    void Refresh(int playerLevel);
};

CavernHubZoneUI& AddCavernHubZoneUI(HubLabels& labels, CavernHubZone& zone);
