#pragma once
#include "data/forms/ProfileModResponseT.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

#include <vector>

class Clock;

// Shows what a change to the profile brought the player: a present that opens, and one card after another jumps out,
// the best items last.
class UILootPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void Populate(const Profile::XResponseT& received); // once
    bool IsEmpty() const { return _cards.empty(); }

    void Inject(Container& services) override;
    void Update() override;

private:
    struct Reward {
        std::string Picture;
        std::string Name;
        std::string Number;
        std::string Frame = "Pictures/panels/card";
        const char* Sound = "coin";
    };
    struct Card {
        SceneObject& Object;
        const char* Sound;
        Vector2 Place;
    };
    void AddItems(const std::vector<Data::ItemInstanceDataT>& items);
    void AddCard(const Reward& reward);
    void Arrange();
    void PlaySoundOf(int card) const;

    Container* _services = nullptr;
    const Clock* _clock = nullptr;
    SceneObject* _present = nullptr;
    std::vector<Card> _cards;
    float _cardSize = 1;
    float _seconds = 0; // that it is shown
};
