#pragma once
#include "engine/ui/UIRect.h"
#include "menus/items/LoadoutChanges.h"
#include "reactive/Event.h"

class Text;
class UIItemSlot;

// The player's team: the current loadout as it is now, whichever screen changes it. Each place can be pressed.
class UIPlayerLoadoutPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr Vector2 Size{470, 520};
    static constexpr float StripHeight = 128;
    static constexpr int SlotCount = 4; // of slugs, and of towers

    std::vector<std::pair<LoadoutSlot, UIItemSlot*>> Slots; // set by the template, like what follows
    SceneObject* Abilities = nullptr;                       // may be missing
    SceneObject* NoTowers = nullptr;                        // words in place of them
    Text* MagicFind = nullptr;

    Event<const LoadoutSlot&> OnPressedSlot;

    void Choose(const std::optional<LoadoutSlot>& slot); // a golden ring marks it

    void Inject(Container& services) override;

private:
    void Show(const PlayerItemLoadout& loadout);
    void ShowAbilities(const PlayerItemLoadout& loadout);
    int PlacesFor(LoadoutItemType type, const PlayerItemLoadout& loadout) const;

    ILocalProfile* _profile = nullptr;
};

UIPlayerLoadoutPanel& AddPlayerLoadoutPanel(SceneObject& paper); // in its middle
UIPlayerLoadoutPanel& AddPlayerLoadoutStrip(SceneObject& paper); // side by side, without the abilities
