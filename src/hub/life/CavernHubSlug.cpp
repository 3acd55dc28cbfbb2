#include "hub/life/CavernHubSlug.h"

#include "data/Damage.h"
#include "engine/container/Container.h"
#include "look/Build.h"
#include "profile/LocalProfile.h"
#include "stage/places/Stroller.h"
#include "stage/rigs/ArenaSlugRig.h"

#include <algorithm>

void CavernHubSlug::Inject(Container& services)
{
    _player = &services.Get<ILocalProfile>();
}

void CavernHubSlug::OnEnable()
{
    const auto& owned = _player->Inventory.AllSlugs();
    if (std::ranges::none_of(owned, [this](const auto& slug) { return slug->ResourceId == Kind; }))
        Object().Destroy();
}

void CavernHubSlug::UseAbility(std::optional<Vector3> posTarget)
{
    ArenaSlugRig& rig = Object().Get<Stroller>()->Rig();
    const Vector3 here = Object().Position(), target = posTarget.value_or(here);
    rig.PlayAnimUseAbility(target == here ? rig.DirectionNormalized() : Normalized(target - here));
    PlaySound(Object(), "trained");
}

void CavernHubSlug::TakeDamage()
{
    Object().Get<Stroller>()->Rig().PlayAnimTakeDamage({1, 0, 0, 0, 0, 0});
}
