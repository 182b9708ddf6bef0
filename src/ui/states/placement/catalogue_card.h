#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

struct PropInfoData;
struct TItem;
namespace BlueprintStorage {
struct OpenLevelLimit;
}
namespace gfx {
class Image;
}

// Only one of the three amounts is paid: the first that isn't 0, in the order crystals, coins, hearts.
struct PlacePrice {
    int32_t coin = 0, crystal = 0, heart = 0;
    TItem Money() const; // the price as an item; 0 coins if the object is free
    friend bool operator==(const PlacePrice&, const PlacePrice&) = default;
};

// What the catalogue shows for one entry, and whether the player may place it. PlaceableKind::Describe fills it in; the
// counts are already set. If Describe sets no price, the card shows none, and the object is free.
//   card.name = L10N(row)->ExtName;
//   card.picture = ResourceHelper::GetPropIconTextureByName(row->BundleNumber, row->Name);
//   card.SetLevelPrice(row->LevLimit, {.coin = row->Price, .crystal = row->Crystal});
class CatalogueCard {
public:
    // moving: the entry is for objects that the player moves between areas. They have no price and no limits.
    CatalogueCard(const PropInfoData& entry, bool moving);
    ~CatalogueCard();

    const int32_t refId;
    const int32_t possibleCount, inFieldCount;
    const int32_t storedCount; // in storage; if there are any, the entry has no price and no limits

    std::string name;
    Ref<gfx::Image> picture;
    bool isNew;              // shows the "new" badge; initially true if the town can have more
    int32_t storedLevel = 0; // shown with the count in storage; 0: the kind has no levels

    void SetLevelPrice(int32_t levelLimit, PlacePrice price);
    // Sets the level and the price of the next object, for kinds where each entry of the list unlocks one more.
    void SetLevelPriceOPenType(const std::vector<BlueprintStorage::OpenLevelLimit>& openLevList);
    void SetFPLimit(int32_t fieldPoints); // sets how many points the town must have

    PlacePrice Price() const { return price; }
    bool ShowsPrice() const { return showsPrice; }
    int32_t LevelLimit() const { return levelLimit; }
    bool IsLockedByLevel() const { return isLevelLock; }
    int32_t FieldPointLimit() const { return fieldPointLimit; }
    bool LacksFieldPoints() const { return isFPLimit; }
    bool ShowsCount() const { return IsForSale() && possibleCount != 0; }
    bool HasReachedCountLimit() const { return ShowsCount() && inFieldCount >= possibleCount; }
    bool IsAlreadyInThisArea() const { return townRefLock; } // so it can't be moved here
    bool CanPlace() const { return !isLevelLock && !isFPLimit && !HasReachedCountLimit() && !townRefLock; }

private:
    bool IsForSale() const { return !moving && storedCount == 0; }

    const bool moving;
    const bool townRefLock;
    PlacePrice price;
    bool showsPrice = false;
    int32_t levelLimit = 0;
    bool isLevelLock = false;
    int32_t fieldPointLimit = 0;
    bool isFPLimit = false;
};
