#include "hub/life/CavernHubSlug.h"

#include "look/Build.h"
#include "stage/places/Stroller.h"
#include "stage/rigs/ArenaSlugRig.h"

void CavernHubSlug::UseAbility()
{
    ArenaSlugRig& rig = Object().Get<Stroller>()->Rig();
    rig.PlayAnimUseAbility(rig.DirectionNormalized());
    PlaySound(Object(), "trained");
}
