#pragma once
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"
#include "sim/world/SimWorld.h"

#include <vector>

class ArenaCommandInterface;
class ArenaPlayer;
class Button;
class Image;

// One thing that a menu offers.
struct MenuOption {
    std::string Name;    // of its card
    std::string Picture; // its address; shown in the player's colour
    std::string Label;
    std::string Plate = "button_blue";
    std::optional<int> Cost = {};       // in energy: what is too dear can't be pressed
    std::function<void()> Choose = {};  // none: it can't be had now
    std::optional<float> Progress = {}; // of what it waits for: a bar on its card
};

// What the player can do with the building or site that was tapped: a row of cards beside it. It looks again after each
// step of the battle, so what it offers can be ordered, and it closes when nothing is left to offer.
class ArenaUIMenu : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Event<ArenaUIMenu&> OnRaised;
    Event<ArenaUIMenu&> OnDismissed;

    bool Show(SceneObject& view, QvSim::EntityRef tapped); // false: this menu has nothing for it
    void Hide();

    void Inject(Container& services) override;

protected:
    // Offers what can be done with the tapped entity; false when that is nothing. What it offers may refer to entities:
    // they are there for as long as it is shown.
    virtual bool Populate() = 0;
    void Offer(MenuOption option);
    template <class Upgrade>
    void OfferUpgrade(const Upgrade& next, std::string label, std::function<void()> buy)
    {
        Offer({"Upgrade", Format("Pictures/frames/rank_{0}", next.Rank), std::move(label), "button", next.Cost,
               std::move(buy)});
    }

    template <class Entity>
    const Entity* Tapped() const // none when it is gone, or of another kind
    {
        return World->Get<Entity>(_tapped);
    }
    const ArenaPlayer* LocalPlayer() const;
    template <class Tower>
    bool IsOwnAndBuilt(const Tower* tower) const
    {
        return tower && tower->ConstructionOperation.IsComplete &&
               Teams->IsLocalPlayer(tower->Owner().TryGetPlayerOwner());
    }
    void OpenInstead(const QvSim::BaseEntity& other); // its menu, in the same place

    ArenaCommandInterface* Orders = nullptr;
    ArenaTeamManager* Teams = nullptr;
    QvSim::SimWorld* World = nullptr;

private:
    struct Card {
        MenuOption Option;
        Button* Face;
        Image* Bar;
    };
    bool Refresh();
    void Choose(std::size_t place);
    Card AddCard(const MenuOption& option, std::size_t place);
    void RemoveFrom(std::size_t place);

    Container* _services = nullptr;
    Handle<SceneObject> _view;
    QvSim::EntityRef _tapped;
    std::vector<Card> _cards;    // the children, in their order
    std::size_t _numOffered = 0; // since the menu looked again
};
