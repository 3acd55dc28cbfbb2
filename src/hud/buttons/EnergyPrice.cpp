#include "hud/buttons/EnergyPrice.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hud/parts/HudParts.h"

void EnergyPrice::Inject(Container& services)
{
    _teams = &services.Get<ArenaTeamManager>();
}

void EnergyPrice::Awake()
{
    _teams->LocalPlayer.Filter([](ArenaPlayer* player) { return player != nullptr; })
        .First()
        .Subscribe([this](ArenaPlayer* player) {
            player->PresentationEnergy().Subscribe([this](Fixed energy) { Show(energy); }).AddTo(*this);
        })
        .AddTo(*this);
}

void EnergyPrice::Show(Fixed energy)
{
    const bool isEnough = energy >= Amount;
    if (auto* button = Object().Get<Button>())
        button->SetInteractable(isEnough);
    Shown->Style.Color = isEnough ? HudLook::Ink : HudLook::Short;
}
