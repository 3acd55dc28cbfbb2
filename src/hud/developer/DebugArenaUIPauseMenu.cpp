#include "hud/developer/DebugArenaUIPauseMenu.h"

#include "arena/battle/ArenaObservables.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "look/Build.h"
#include "look/windows/UIDismissableOverlayMarker.h"

void AddDebugArenaUIPauseMenu(ArenaUIPauseMenu& menu)
{
    menu.Rect().SetHeight(menu.Rect().Size().Y + 116);
    Button& win = AddButton(menu.Object(), "Win", Plate::Yellow, {"Win", "Pictures/hud/crown"}, [&menu] {
        menu.DismissMarker->DismissOverlay();
        menu.Object().Services().Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    });
    win.Rect().Place(Anchor::Lower, {0, 156}, {480, 104});
}
