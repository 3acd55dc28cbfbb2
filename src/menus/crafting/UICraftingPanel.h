#pragma once
#include "engine/scene/Component.h"
#include "menus/crafting/Crafting.h"
#include "profile/LoadoutManager.h"

class Button;
class ItemTile;
class Text;
class UIItemSlot;

// Makes a better slug out of others: one slot for the slug that changes, three for those that are used up, and beside
// them what comes of it.
class UICraftingPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    std::array<UIItemSlot*, 4> Slots{}; // set by the template, like what follows
    Text* OutputInfo = nullptr;
    ItemTile* Output = nullptr;
    Text* Hint = nullptr;    // while nothing comes of it
    Text* Warning = nullptr; // of what it takes
    SceneObject* Rays = nullptr;
    Button* CraftButton = nullptr;
    SceneObject* Coin = nullptr; // beside the cost
    Text* Cost = nullptr;

    void Inject(Container& services) override;

private:
    Crafting::Slots Slotted() const;
    void PressedSlot(std::size_t index);
    void Refresh();
    void Warn(bool leavesFighter); // of what the player may not want
    bool LeavesFighter() const;
    std::string WhyNot() const; // nothing can be crafted now
    std::vector<ItemInstanceDefinition> Used() const;
    Task<> Craft();

    ILocalProfile* _profile = nullptr;
    ProfileInterface* _operations = nullptr;
    const LoadoutManager* _team = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    std::optional<ItemInstanceDefinition> _result;
    int _price = 0;
};

UICraftingPanel& AddCraftingPanel(SceneObject& place); // fills it
