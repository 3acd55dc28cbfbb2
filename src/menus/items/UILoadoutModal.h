#pragma once
#include "engine/scene/Component.h"
#include "items/instances/ItemInstanceFactory.h"
#include "menus/items/ItemFilter.h"
#include "menus/items/LoadoutChanges.h"

#include <functional>

class Button;
class Preferences;
class UICheckboxButton;
class UIItemBadgeGridPanel;
class UIPlayerLoadoutPanel;
class NavPanel;

// The loadout screen: the team, the chosen item, and what else could stand in its place. Every change is saved.
class UILoadoutModal final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Item = LoadoutChanges::Item;
    static constexpr const char* DetailsPreference = "LoadoutSelectionDetails";

    NavPanel* Screen = nullptr; // set by the template, like what follows
    UIPlayerLoadoutPanel* Team = nullptr;
    UIItemBadgeGridPanel* Items = nullptr;
    SceneObject* CardParent = nullptr;
    UICheckboxButton* Details = nullptr; // the full card in place of the short one
    Button* DoneButton = nullptr;

    void Show(const LoadoutSlot& edited = {LoadoutItemType::Unit, 0});
    // On the way into a battle: with a free place and the slug for it chosen, and "Play" in place of "Done".
    void ShowBeforeBattle(const Item& slug, std::function<Task<>()> play);
    void Edit(const LoadoutSlot& slot);

    void Inject(Container& services) override;

private:
    ItemList ListItems(const ItemFilter& filter) const;
    void AddCard(SceneObject& cell, const Item& item);
    void PressedAction(const Item& item);
    void ShowInformation(const Item& item); // or none
    void ShowWayOn();

    LoadoutManager* _manager = nullptr;
    ILocalProfile* _profile = nullptr;
    Preferences* _preferences = nullptr;
    std::optional<ItemInstanceFactory> _factory;
    std::shared_ptr<PlayerItemLoadout> _loadout;
    LoadoutSlot _edited{LoadoutItemType::Unit, 0};
    std::function<Task<>()> _play; // while the player is on the way into a battle
};

UILoadoutModal& AddLoadoutModal(SceneObject& canvas); // closed
