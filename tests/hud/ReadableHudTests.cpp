#include "hud/HudGame.h"
#include "look/ReadableWords.h"

// Also where it opens a tower's menu, with what can't be paid yet.
TEST_F(HudGame, ItsWordsCanBeRead)
{
    const auto check = [this](const char* name) {
        SavePicture(std::string("readable_") + name);
        SCOPED_TRACE(name);
        if (!SavesSheets())
            for (const ReadableWords words(Engine); const char* part : {"Battle", "Menu"})
                if (const SceneObject* seen = Player.TryFind(part))
                    words.Check(*seen);
    };
    check("start");
    BuildSlugTower();
    GiveEnergy(3);
    Tap(Slot());
    check("tower");
    Player.Press("Options/Sell");
    Play();
    check("sell");
}
