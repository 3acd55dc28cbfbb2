#pragma once
#include "engine/draw/Picture.h"
#include "engine/ui/UIRect.h"
#include "items/instances/ItemInstances.h"

#include <functional>

class Button;
class CanvasGroup;
class Image;
class Text;

// An item at a glance: its picture in a frame that tells the rarity by colour and corners, and its level on the lower
// edge. All that shows items is made of it.
class ItemTile final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Image* Frame = nullptr; // set by the template, like what follows
    Image* Picture = nullptr;
    Text* Level = nullptr;       // its parent is the chip
    CanvasGroup* Face = nullptr; // all but the level
    SceneObject* Ring = nullptr; // around what is chosen

    void Show(const ItemInstanceDefinition& item);
    void ShowPicture(PicturePtr picture, Data::ItemRarityType rarity, int level); // 0: without a level
    void SetOwner(const Color& owner) { _owner = owner; }                         // before it shows; else the player
    void SetChosen(bool isChosen);
    void SetEquippable(bool isEquippable); // pale, with a red level, when not

    Button& MakeButton(std::function<void()> onPress); // all of it can be pressed

private:
    std::optional<Color> _owner;
};

// The frames are drawn to stand any size; the picture takes the middle.
ItemTile& AddItemTile(SceneObject& parent, std::string name, Vector2 size);
ItemTile& AddItemTile(SceneObject& parent, std::string name, Vector2 size, const ItemInstanceDefinition& item);

// In the colour of its owner: the player's, unless told.
PicturePtr FindItemPicture(const SceneObject& near, Data::ItemCategoryType category, const std::string& resourceId,
                           const std::optional<Color>& owner = {});
const char* FrameOfRarity(Data::ItemRarityType rarity); // its address
Color ColorOfRarity(Data::ItemRarityType rarity);       // of frames and plates; texts have their own, which can be read
// "Elite" on a plate in its colour.
SceneObject& AddRarityChip(SceneObject& parent, Data::ItemRarityType rarity);
// "Uncommon - Elite" on one plate in both colours; only the one where they are the same.
SceneObject& AddRarityChip(SceneObject& parent, Data::ItemRarityType least, Data::ItemRarityType most);
