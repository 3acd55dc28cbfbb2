#pragma once
#include "engine/framework/SharedActiveToggler.h"

#include <vector>

// Hides other things while its object is focused.
class CavernHubHideObjectsOnFocus final : public Component
{
public:
    std::vector<Handle<SharedActiveToggler>> ObjectsToHide; // set by the template, or later

    void Inject(Container& services) override;
    void OnDestroy() override { _offFocus.Dispose(); }

private:
    DisposableGroup _offFocus;
};
