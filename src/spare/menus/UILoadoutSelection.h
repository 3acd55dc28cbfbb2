#pragma once
#include "engine/ui/Button.h"
#include "items/loadouts/PlayerItemLoadout.h"
#include "menus/team/UITypedItemLoadout.h"

// Puts a loadout of slugs and abilities together, which a press takes off again. It can be confirmed with one slug.
class UILoadoutSelection final : public Component
{
public:
    UISlugLoadout* SlugLoadout = nullptr; // set by the template, like what follows
    UIAbilityLoadout* AbilityLoadout = nullptr;
    Button* ButtonOK = nullptr;
    Button* ButtonCancel = nullptr;

    PlayerItemLoadout Loadout;
    Event<> OnPressedConfirmLoadout;
    Event<> OnPressedCancel;

    void Awake() override
    {
        SlugLoadout->OnLoadoutChanged.Subscribe([this] { ButtonOK->SetInteractable(SlugLoadout->NumEquipped() > 0); });
        SlugLoadout->Configure({}, Loadout.Slugs);
        AbilityLoadout->Configure({}, Loadout.GorvaldAbilities);
        ButtonOK->OnPress.Subscribe([this] { OnPressedConfirmLoadout.Publish(); });
        ButtonCancel->OnPress.Subscribe([this] {
            SlugLoadout->ClearLoadout();
            OnPressedCancel.Publish();
        });
    }
};
