#include "hud/menus/ArenaUIMenu.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/rigs/BuildingRig.h"
#include "arena/views/IArenaMenus.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "hud/buttons/EnergyPrice.h"
#include "hud/buttons/OptionCard.h"
#include "hud/menus/ArenaUIWorldSpaceMenu.h"
#include "look/parts/HudParts.h"

namespace
{
bool LookAlike(const MenuOption& a, const MenuOption& b)
{
    return a.Name == b.Name && a.Picture == b.Picture && a.Label == b.Label && a.Cost == b.Cost;
}
} // namespace

void ArenaUIMenu::Inject(Container& services)
{
    _services = &services;
    Orders = &services.Get<ArenaCommandInterface>();
    Teams = &services.Get<ArenaTeamManager>();
    World = &services.Get<QvSim::SimWorld>();
    const auto refresh = [this] {
        if (Object().IsActive() && !Refresh())
            Hide();
    };
    services.Get<ArenaController>().UpdateAppearance().Subscribe(refresh).AddTo(*this);
}

bool ArenaUIMenu::Show(SceneObject& view, QvSim::EntityRef tapped)
{
    _view = view;
    _tapped = tapped;
    if (!Refresh())
        return false;
    Object().SetActive(true);
    Object().Get<ArenaUIWorldSpaceMenu>()->PlaceBeside(view);
    PlaySound(Object(), "open");
    if (auto* body = view.GetBelow<BuildingRig>())
        body->Play(Motions::Bounce);
    OnRaised.Publish(*this);
    return true;
}

void ArenaUIMenu::Hide()
{
    Object().SetActive(false);
    OnDismissed.Publish(*this);
}

bool ArenaUIMenu::Refresh()
{
    _numOffered = 0;
    if (!_view || !LocalPlayer() || !Populate())
        return false;
    RemoveFrom(_numOffered);
    return true;
}

// A card that still says the same stays: a finger may be on it.
void ArenaUIMenu::Offer(MenuOption option)
{
    const std::size_t place = _numOffered++;
    if (place >= _cards.size() || !LookAlike(_cards[place].Option, option)) {
        RemoveFrom(place);
        _cards.push_back(AddCard(option, place));
    }
    Card& card = _cards[place];
    if (auto* price = card.Face->Object().Get<EnergyPrice>())
        price->SetOffered(option.Choose != nullptr);
    else
        card.Face->SetInteractable(option.Choose != nullptr);
    ShowProgress(*card.Bar, option.Progress);
    card.Option = std::move(option);
}

ArenaUIMenu::Card ArenaUIMenu::AddCard(const MenuOption& option, std::size_t place)
{
    const PicturePtr picture = FindPicture(Object(), option.Picture, Teams->LocalPlayerConfig()->Colors->ColorTexture);
    Button& face = AddOptionCard(Object(), option.Name, option.Plate, picture, option.Label, option.Cost,
                                 [this, place] { Choose(place); });
    return {option, &face, &AddOptionBar(face)};
}

void ArenaUIMenu::Choose(std::size_t place)
{
    _cards[place].Option.Choose();
    Hide();
}

void ArenaUIMenu::RemoveFrom(std::size_t place)
{
    for (; _cards.size() > place; _cards.pop_back())
        Object().Children().back()->Destroy();
}

void ArenaUIMenu::OpenInstead(const QvSim::BaseEntity& other)
{
    _services->Get<IArenaMenus>().OpenMenu(*_view, other);
}

const ArenaPlayer* ArenaUIMenu::LocalPlayer() const
{
    return Teams->LocalPlayer.Value();
}
