#include "menus/items/UILoadoutModal.h"

#include "base/Preferences.h"
#include "cards/UIItemCard.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/lists/ItemGrid.h"
#include "look/widgets/UICheckboxButton.h"
#include "menus/items/ClearPlace.h"
#include "menus/items/LoadoutItemCards.h"
#include "menus/items/UIItemBadgeGridPanel.h"
#include "menus/items/UIPlayerLoadoutPanel.h"
#include "menus/navigation/NavPanel.h"

namespace
{
constexpr float TeamWidth = 506;
constexpr float CardWidth = 290;
constexpr float Top = NavPanel::Top;
} // namespace

void UILoadoutModal::Inject(Container& services)
{
    _manager = &services.Get<LoadoutManager>();
    _profile = &services.Get<ILocalProfile>();
    _preferences = &services.Get<Preferences>();
    _factory.emplace(services.Get<Data::QvDataLibrary>());
    Items->List = [this](const ItemFilter& filter) { return ListItems(filter); };
    Items->AddToCell = [this](SceneObject& cell, const Item& item) { AddCard(cell, item); };
    Items->OnChosenHidden.Subscribe([this](const Item& first) { ShowInformation(first); });
    Team->OnPressedSlot.Subscribe([this](const LoadoutSlot& slot) { Edit(slot); });
    Screen->OnActivated.Subscribe([this] { Edit(_edited); });
    Screen->OnDeactivated.Subscribe([this] {
        _play = {};
        ShowWayOn();
    });
    DoneButton->RunOnPress([this] {
        if (_play)
            return _play();
        Screen->Leave();
        return Task<>();
    });
    Details->SetIsChecked(_preferences->GetInt(DetailsPreference) > 0);
    Details->OnToggled.Subscribe([this](bool isChecked) {
        _preferences->Set(DetailsPreference, isChecked ? 1 : 0);
        ShowInformation(Items->Chosen());
    });
}

void UILoadoutModal::Show(const LoadoutSlot& edited)
{
    _edited = edited;
    Screen->Show();
}

void UILoadoutModal::ShowBeforeBattle(const Item& slug, std::function<Task<>()> play)
{
    const PlayerItemLoadout& loadout = *_manager->CurrentPlayerLoadout.Value();
    LoadoutSlot free{LoadoutItemType::Unit, 0};
    while (LoadoutChanges::ItemIn(loadout, free))
        ++free.Index;
    Show(free);
    ShowInformation(slug);
    _play = std::move(play);
    ShowWayOn();
}

void UILoadoutModal::ShowWayOn()
{
    DoneButton->Content->GetBelow<Text>(true)->Set(_play ? "Play" : "Done");
    DoneButton->Content->GetBelow<Image>(true)->Picture =
        FindPicture(Object(), _play ? "Pictures/hud/play" : "Pictures/hud/check");
}

void UILoadoutModal::Edit(const LoadoutSlot& slot)
{
    _edited = slot;
    _loadout = _manager->CurrentPlayerLoadout.Value();
    Team->Choose(slot);
    Items->Grid->ScrollToTop();
    Items->Refresh();
    const Item inSlot = LoadoutChanges::ItemIn(*_loadout, slot);
    ShowInformation(inSlot || Items->Shown().empty() ? inSlot : Items->Shown().front());
}

// What is equipped comes first, by slot.
ItemList UILoadoutModal::ListItems(const ItemFilter& filter) const
{
    const auto items = _manager->GetInventoryList(*_loadout, _edited.Type, _edited.Index);
    ItemList shown;
    std::ranges::copy_if(items.Equipped, std::back_inserter(shown), [](const Item& item) { return item != nullptr; });
    std::ranges::copy(filter.Apply(items.Unequipped, _profile->PlayerLevel()), std::back_inserter(shown));
    return shown;
}

void UILoadoutModal::AddCard(SceneObject& cell, const Item& item)
{
    const bool isEquipped = LoadoutChanges::FindItem(*_loadout, *item).has_value();
    const ItemOffer offer{.IsEquipped = isEquipped,
                          .CanChange = isEquipped || item->ItemDef.ItemLevel <= _profile->PlayerLevel(),
                          .HasButton = !isEquipped || _edited.Type != LoadoutItemType::Gorvald};
    AddLoadoutGridItemCard(
        cell, item, offer, [this, item] { ShowInformation(item); }, [this, item] { PressedAction(item); });
}

// The cards stay where they are, so that the next press meets what the player sees.
void UILoadoutModal::PressedAction(const Item& item)
{
    const auto place = LoadoutChanges::FindItem(*_loadout, *item);
    if (place)
        LoadoutChanges::Unequip(*_loadout, *place, *_factory);
    else
        LoadoutChanges::Equip(*_loadout, LoadoutChanges::PlaceFor(*_loadout, _edited, item->ItemDef), item, *_factory);
    PlaySound(Object(), place ? "back" : "place");
    LoadoutChanges::Save(*_manager);
    if (const auto now = LoadoutChanges::FindItem(*_loadout, *item))
        _edited = *now;
    Team->Choose(_edited);
    ShowInformation(item);
    Items->Repaint();
}

void UILoadoutModal::ShowInformation(const Item& item)
{
    Items->Choose(item);
    ClearPlace(*CardParent);
    if (!item)
        return;
    if (Details->IsChecked())
        AddUIItemCardLines(*CardParent, *item);
    else
        AddLoadoutMinimalItemCard(*CardParent, *item);
}

UILoadoutModal& AddLoadoutModal(SceneObject& canvas)
{
    NavPanel& modalScreen = AddNavPanel(canvas, "Loadout", "Loadout");
    SceneObject& made = modalScreen.Content->AddChild("Editor", [&modalScreen](SceneObject& screen) {
        screen.Rect()->Fill();
        auto& modal = screen.Add<UILoadoutModal>();
        modal.Screen = &modalScreen;
        SceneObject& paper = AddPanel(screen, "Team", {});
        paper.Rect()->SetAnchors({0, 0}, {0, 1}).SetPivot({0, 0.5f});
        paper.Rect()->SetAnchoredPosition({Look::Margin, (Look::Margin - Top) / 2});
        paper.Rect()->SetSizeDelta({TeamWidth, -Top - Look::Margin});
        modal.Team = &AddPlayerLoadoutPanel(paper);

        const float cardLeft = Look::Margin + TeamWidth + Look::Gap;
        SceneObject& middle = AddPanel(screen, "Chosen", {});
        middle.Rect()->SetAnchors({0, 0}, {0, 1}).SetPivot({0, 0.5f});
        middle.Rect()->SetAnchoredPosition({cardLeft, (Look::Margin - Top) / 2});
        middle.Rect()->SetSizeDelta({CardWidth, -Top - Look::Margin});
        modal.CardParent = &middle.AddChild("Card");
        modal.CardParent->Rect()->Fill(20, 20, 100, 22);
        modal.Details = &AddCheckbox(middle, "Details", false);
        modal.Details->Rect().Place(Anchor::LowerLeft, {20, 12}, {220, Look::Thumb});

        UIItemGridRibbon& ribbon = AddUIItemGridRibbon(screen, {.HideUnusable = true, .HideSimilar = true});
        ribbon.Rect().Place(Anchor::UpperRight, {-Look::Margin, -Look::Margin}, {UIItemGridRibbon::Width, Look::Thumb});
        const float listLeft = cardLeft + CardWidth + Look::Gap;
        modal.Items = &AddUIItemBadgeGridPanel(screen, ribbon, LoadoutGridItemCardSize);
        modal.Items->Rect().Fill(listLeft, Look::Margin, Look::Margin + 88 + Look::Gap, Top);
        modal.DoneButton = &AddButton(screen, "Done", Plate::Green, {"Done", "Pictures/hud/check"});
        modal.DoneButton->Rect().Place(Anchor::LowerRight, {-Look::Margin, Look::Margin}, {278, 88});
    });
    return *made.Get<UILoadoutModal>();
}
