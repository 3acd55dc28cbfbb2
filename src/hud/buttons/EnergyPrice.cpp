#include "hud/buttons/EnergyPrice.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hud/parts/HudHint.h"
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

void EnergyPrice::OnPointerPress(const PointerEvent&)
{
    if (_isEnough)
        return;
    PlaySound(Object(), "energy_low");
    Object().Services().Get<HudHint>().Show("Not enough energy yet: your nexus earns it");
}

void EnergyPrice::Show(Fixed energy)
{
    _isEnough = energy >= Amount;
    if (auto* button = Object().Get<Button>())
        button->SetInteractable(_isEnough);
    Shown->Style.Color = _isEnough ? HudLook::Ink : HudLook::Short;
}
