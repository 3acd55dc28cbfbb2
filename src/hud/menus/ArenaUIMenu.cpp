#include "hud/menus/ArenaUIMenu.h"

#include "arena/battle/ArenaController.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/views/IArenaMenus.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/layout/FixedSize.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/EnergyPrice.h"
#include "hud/buttons/OptionCard.h"
#include "hud/menus/ArenaUIWorldSpaceMenu.h"
#include "look/Build.h"
#include "stage/rigs/BuildingRig.h"

namespace
{
constexpr float SecondsToRead = 3;
constexpr float Apart = 30;
constexpr float LongestLine = 390; // others take two
constexpr Vector2 AroundLine{40, 18};
constexpr float ToldSize = 1.08f; // of the card that the line is about

bool LookAlike(const MenuOption& a, const MenuOption& b)
{
    return a.Name == b.Name && a.Picture == b.Picture && a.Label == b.Label && a.About == b.About && a.Cost == b.Cost;
}
} // namespace

void ArenaUIMenu::Inject(Container& services)
{
    _services = &services;
    Orders = &services.Get<ArenaCommandInterface>();
    Teams = &services.Get<ArenaTeamManager>();
    World = &services.Get<QvSim::SimWorld>();
    Pictures = &services.Get<ArenaAssetLibrary>();
    _clock = &services.Get<Clock>();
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
    FitLine();
    TellOf(0);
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
    SceneObject* gap = nullptr;
    if (option.StandsApart) {
        gap = &Cards->AddChild("Gap");
        gap->Rect()->SetSizeDelta({Apart, 0});
    }
    Button& face = AddOptionCard(*Cards, {option.Name, option.Plate, option.Picture, option.Label, option.Cost},
                                 [this, place] { _cards[place].Option.Choose(); });
    face.IsQuick = option.IsQuick;
    face.Object().AddWith<OptionHover>(
        [this, place](OptionHover& hover) { hover.Entered = [this, place] { TellOf(place); }; });
    return {option, gap, &face, &AddOptionBar(face)};
}

void ArenaUIMenu::RemoveFrom(std::size_t place)
{
    for (; _cards.size() > place; _cards.pop_back()) {
        _cards.back().Face->Object().Destroy();
        if (_cards.back().Gap)
            _cards.back().Gap->Destroy();
    }
}

void ArenaUIMenu::TellOf(std::size_t place)
{
    _told = place;
    _secondsTold = 0;
    for (std::size_t i = 0; i < _cards.size(); ++i) {
        const float size = i == place ? ToldSize : 1;
        _cards[i].Face->Object().SetLocalScale({size, size, 1});
    }
    if (place < _cards.size())
        About->Set(_cards[place].Option.About);
}

void ArenaUIMenu::FitLine()
{
    float longest = 0;
    for (const Card& card : _cards) {
        About->Set(card.Option.About);
        longest = std::max(longest, About->PreferredSize(0));
    }
    const bool isShort = longest <= LongestLine;
    auto& plate = *About->Object().Parent()->Get<FixedSize>();
    plate.Width = (isShort ? longest : std::min(LongestLine, longest / 2 + 60)) + AroundLine.X;
    plate.Rect().SetWidth(plate.Width);
    plate.Height = 0;
    for (const Card& card : _cards) {
        About->Set(card.Option.About);
        plate.Height = std::max(plate.Height, About->Size().Y + AroundLine.Y);
    }
    plate.Rect().ContentChanged();
}

void ArenaUIMenu::Update()
{
    _secondsTold += _clock->UnscaledFrameTime();
    if (_secondsTold > SecondsToRead || _told >= _cards.size())
        TellOf((_told + 1) % std::max<std::size_t>(_cards.size(), 1));
    else if (About->Get() != _cards[_told].Option.About)
        TellOf(_told);
}

void ArenaUIMenu::OpenInstead(const QvSim::BaseEntity& other)
{
    _services->Get<IArenaMenus>().OpenMenu(*_view, other);
}

const ArenaPlayer* ArenaUIMenu::LocalPlayer() const
{
    return Teams->LocalPlayer.Value();
}

PicturePtr ArenaUIMenu::Sign(const std::string& name) const
{
    return FindPicture(Object(), "Pictures/" + name);
}

PicturePtr ArenaUIMenu::InOwnColor(const PictureTable& pictures, const std::string& id) const
{
    return pictures.TryGet(id, Teams->LocalPlayerConfig()->Colors->ColorTexture);
}
