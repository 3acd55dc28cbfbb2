#pragma once
#include "engine/scene/Component.h"
#include "profile/ProfileInterface.h"

class Button;
class Text;

// Five wins online fill the chest; then it can be opened.
class CrownChest final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr int WinsNeeded = 5;

    Button* ClaimButton = nullptr; // set by the template, like what follows
    SceneObject* ProgressionSection = nullptr;
    std::vector<SceneObject*> Filled; // of the crowns, in order
    Text* MagicFind = nullptr;        // may be missing, like the next one
    Text* Outlook = nullptr;          // what opens it

    static void TestMPWin(ProfileInterface& profile); // for developers: as if a match had been won

    void Inject(Container& services) override;

private:
    void Refresh();
    Task<> Claim();

    ILocalProfile* _profile = nullptr;
    ProfileInterface* _operations = nullptr;
};

CrownChest& AddCrownChest(SceneObject& parent); // fills it
// Where there is no room for the way to it: a full chest, shown in place of `meanwhile`.
CrownChest& AddFullCrownChest(SceneObject& parent, SceneObject& meanwhile);
