#pragma once
#include "menus/shops/ShopOffer.h"

class LocalInventory;
class SceneObject;
class UIRect;

// How an offer compares with the best one of its kind that the player owns. Nothing is said of a new kind.
struct OwnedNote {
    std::string Short; // on its card
    std::string Long;  // before it is bought
    bool IsBetter = false;

    static OwnedNote For(const ShopOffer::Item& offered, const LocalInventory& owned,
                         const Data::QvDataLibrary& library);
};

UIRect& AddOwnedNote(SceneObject& card, const ShopOffer::Item& offered); // stays true while the player buys
