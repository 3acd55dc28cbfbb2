/*
 * Turns a profile response into cards and plays them one by one. Populate gathers currencies,
 * experience, a new level and items through AddCard, which leaves each card at scale zero, and
 * then Arrange gives each its place. Update runs the show from one count of seconds: first the
 * wrapped present, then the cards in the order of _cards. Inject has to come before Populate, as
 * building cards needs the services.
 */
#include "look/loot/UILootPanel.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/math/Scalar.h"
#include "engine/sound/SoundEffectsManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/definitions/ItemDefinitionFactory.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/parts/HudParts.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
constexpr Vector2 CardSize{132, 204};
constexpr float Gap = 10;
constexpr int LongestRow = 6;
constexpr float SizeInTwoRows = 0.68f;
constexpr float SecondsWrapped = 0.9f; // before the present opens
constexpr float SecondsBetween = 0.35f;
constexpr float SecondsForAll = 2.5f; // many cards come faster
constexpr float SecondsToPop = 0.3f;

// A list that is absent counts as empty and gives 0, for which Populate adds no card.
template <class Record>
int Sum(const std::optional<std::vector<Record>>& received, int Record::* amount)
{
    int sum = 0;
    for (const Record& one : received.value_or(std::vector<Record>()))
        sum += one.*amount;
    return sum;
}

// Each folder ends in a slash because AddItems joins the resource id straight onto it.
const char* PicturesOf(ItemCategoryType category)
{
    switch (category) {
    case ItemCategoryType::Gorvald:
        return "Icons/Gorvalds/";
    case ItemCategoryType::GorvaldAbility:
        return "Icons/Abilities/";
    case ItemCategoryType::Building:
        return "DefenseTowers/Icon/";
    default:
        return "SlugIcons/";
    }
}

const char* FrameOf(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return "Pictures/frames/uncommon";
    case ItemRarityType::Elite:
        return "Pictures/frames/elite";
    case ItemRarityType::Legendary:
        return "Pictures/frames/legendary";
    default:
        return "Pictures/frames/normal";
    }
}

// From nothing to its size, and a little beyond on the way.
float Popped(float share)
{
    // With left at 1 this gives 1 - 2.7 + 1.7 = 0, and with left at 0 exactly 1. In between it
    // peaks at about 1.1, when share is near 0.58. The clamp holds the final size for any later
    // time.
    const float left = 1 - Clamp01(share);
    return 1 - 2.7f * left * left * left + 1.7f * left * left;
}
} // namespace

void UILootPanel::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
}

void UILootPanel::Populate(const Profile::XResponseT& received)
{
    _present = &AddPicture(Object(), "Present", "Pictures/hud/gift", {150, 150}).Object();
    const auto addAmount = [this](const char* picture, const char* name, int amount) {
        if (amount > 0)
            AddCard({picture, name, "+" + std::to_string(amount)});
    };
    addAmount("Pictures/hud/coin", "Coins",
              Sum(received.CurrencyBasicReceived, &Profile::XBasicCurrencyReceivedT::Amount));
    addAmount("Pictures/hud/gem", "Gems",
              Sum(received.CurrencyPremiumReceived, &Profile::XPremiumCurrencyReceivedT::Amount));
    addAmount("Pictures/hud/star", "Experience", Sum(received.XpReceived, &Profile::XPlayerXPReceivedT::XpReceived));
    int newLevel = 0;
    // The last level above zero wins: gains of 4, 0 and 5 show level 5, while 4 and 0 show level
    // 4.
    for (const auto& gain : received.XpReceived.value_or(std::vector<Profile::XPlayerXPReceivedT>()))
        newLevel = gain.NewLevel > 0 ? gain.NewLevel : newLevel;
    if (newLevel > 0)
        AddCard({"Pictures/hud/crown", "You grew!", Format("Level {0}", newLevel), "Pictures/panels/card", "upgrade"});
    // After the amounts, because cards appear in the order in which they are added.
    AddItems(received.ItemsReceived.value_or(std::vector<Data::ItemInstanceDataT>()));
    Arrange();
}

void UILootPanel::AddItems(const std::vector<Data::ItemInstanceDataT>& received)
{
    const ItemDefinitionFactory definitions(_services->Get<Data::QvDataLibrary>());
    std::vector<ItemInstanceDefinition> items;
    for (const Data::ItemInstanceDataT& item : received)
        items.push_back(definitions.CreateItemDefInstanceFromSerialized(item));
    // Rising by rarity and then by level, so that the best comes last. This relies on the order of
    // the values in ItemRarityType, as does the choice of sound below.
    std::ranges::sort(items, {},
                      [](const ItemInstanceDefinition& item) { return std::tuple(item.ItemRarity, item.ItemLevel); });
    for (const ItemInstanceDefinition& item : items)
        AddCard({PicturesOf(item.ItemCategory) + item.ResourceId, item.ItemName, Format("Level {0}", item.ItemLevel),
                 FrameOf(item.ItemRarity), item.ItemRarity > ItemRarityType::Uncommon ? "upgrade" : "capture"});
}

void UILootPanel::AddCard(const Reward& reward)
{
    const auto& assets = _services->Get<GameAssetsScriptable>();
    // Colours the masked part of a picture that has a team mask; FindPicture returns others as
    // they are.
    const Color owner = assets.TeamColors.GetPlayerColor(QvSim::TeamNumber::HomeTeam, 1).ColorTexture;
    SceneObject& card = Object().AddChild("Reward");
    card.Rect()->SetSizeDelta(CardSize);
    // The frame is a square of 132 at the top. The chip hangs over its lower edge, from 112 to
    // 148, and the name has the last 54 of the 204, from 150 down.
    AddPicture(card, "Frame", reward.Frame, {}).Rect().Place(Anchor::Upper, {}, {CardSize.X, CardSize.X});
    AddPicture(card, "Picture", FindPicture(card, reward.Picture, owner), {})
        .Rect()
        .Place(Anchor::Upper, {0, -16}, {92, 92});
    SceneObject& chip = card.AddChild("Chip");
    chip.Rect()->Place(Anchor::Upper, {0, -112}, {126, 36});
    AddSheet(chip, "Sheet", "Pictures/panels/chip");
    AddWords(chip, "Number", reward.Number, 24).Rect().Fill(8, 8, 0, 0);
    Text& name = AddWords(card, "Name", reward.Name, 22);
    name.Shrinks = reward.Name.find(' ') == std::string::npos; // others break into two lines
    name.VerticalAlign = 1;
    name.Rect().Place(Anchor::Lower, {}, {CardSize.X + Gap, 54});
    // Unseen until Update lets it pop.
    card.SetLocalScale({});
    // The card keeps the bare pointer to the sound's name after the Reward is gone, so that name
    // has to be a literal or last as long. Place stays zero until Arrange sets it.
    _cards.push_back({card, reward.Sound, {}});
}

// One row while that is not too long, and two rows of smaller cards beyond.
void UILootPanel::Arrange()
{
    const int count = static_cast<int>(_cards.size());
    const int rows = count > LongestRow ? 2 : 1;
    // Rounded up, so the first row is the longer one: 7 cards make 4 columns, with 4 cards above
    // and 3 below. Without cards it is 0, but then the loop that divides by it doesn't run.
    const int columns = (count + rows - 1) / rows;
    const Vector2 cell = CardSize + Vector2(Gap, Gap);
    _cardSize = rows == 1 ? 1 : SizeInTwoRows;
    Rect().SetSizeDelta(Vector2(static_cast<float>(columns), static_cast<float>(rows)) * cell * _cardSize);
    for (int i = 0; i < count; ++i) {
        const int row = i / columns;
        // Each row is centred by its own number of cards: of 7, the upper row stands at -1.5 to
        // 1.5 cells and the lower at -1, 0 and 1.
        const int inRow = std::min(columns, count - row * columns);
        const Vector2 cells{static_cast<float>(i % columns) - static_cast<float>(inRow - 1) / 2,
                            static_cast<float>(rows - 1) / 2 - static_cast<float>(row)};
        _cards[i].Place = cells * cell * _cardSize;
    }
}

void UILootPanel::Update()
{
    const float before = _seconds;
    _seconds += _clock->UnscaledFrameTime();
    // The present goes at the very moment the first card is due, so the card seems to come out of
    // it.
    const float presentSize = _seconds < SecondsWrapped ? Popped(_seconds / SecondsToPop) : 0;
    _present->SetLocalScale({presentSize, presentSize, 1});
    _present->SetLocalRotation(Quaternion::Euler(0, 0, 9 * std::sin(_seconds * 32)));

    // Up to 7 cards keep the pause of 0.35 s; 10 cards come every 0.25 s.
    const float pause = std::min(SecondsBetween, SecondsForAll / static_cast<float>(_cards.size()));
    for (int i = 0; i < std::ssize(_cards); ++i) {
        const float due = SecondsWrapped + static_cast<float>(i) * pause;
        // The end is tested against the time before this frame, so the frame that crosses it still
        // runs and sets the exact final size and place. Tested against the new time, a card could
        // stop while it is still a little too large.
        if (_seconds < due || before > due + SecondsToPop)
            continue;
        // True only in the one frame that crosses the due time, so each card sounds once. After a
        // long frame several cards may start together.
        if (before < due)
            PlaySoundOf(i);
        const float share = Popped((_seconds - due) / SecondsToPop);
        _cards[i].Object.SetLocalScale({_cardSize * share, _cardSize * share, 1});
        // Scaling the place as well makes the card fly out from the middle and overshoot its place
        // a little.
        _cards[i].Object.Rect()->SetAnchoredPosition(_cards[i].Place * share);
    }
}

// Each sounds a little higher than the one before.
void UILootPanel::PlaySoundOf(int card) const
{
    // The first card sounds at pitch 1, the sixth at 1.5.
    const float pitch = 1 + 0.1f * static_cast<float>(card);
    const auto clip = _services->Get<Assets>().Get<AudioClip>(std::string("Sounds/") + _cards[card].Sound);
    _services->Get<SoundEffectsManager>().PlayOneShot(
        {.AudioClip = clip, .MinPitch = pitch, .MaxPitch = pitch, .SpatialBlend = 0}, {});
}
