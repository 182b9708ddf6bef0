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

// Of the three, only the first that isn't 0 is paid: crystals, coins, hearts.
struct PlacePrice {
    int32_t coin = 0, crystal = 0, heart = 0;
    TItem Money() const; // 0 coins for what is free
    friend bool operator==(const PlacePrice&, const PlacePrice&) = default;
};

// What the catalogue shows of one entry, and whether it may be placed. The entry's kind fills it in Describe; the counts
// and the stock in storage are there already. A card without a price step shows no price, and costs nothing.
//   card.name = L10N(row)->ExtName;
//   card.picture = ResourceHelper::GetPropIconTextureByName(row->BundleNumber, row->Name);
//   card.SetLevelPrice(row->LevLimit, {.coin = row->Price, .crystal = row->Crystal});
class CatalogueCard {
public:
    // `moving`: of things that are on their way from another area. They have no price and no locks.
    CatalogueCard(const PropInfoData& entry, bool moving);
    ~CatalogueCard();

    const int32_t refId;
    const int32_t possibleCount, inFieldCount;
    const int32_t heldCount; // in storage; such a one has no price and no locks either

    std::string name;
    Ref<gfx::Image> picture;
    bool isNew;            // has the badge; to begin with, while the town may have more of them
    int32_t heldLevel = 0; // shown with the stock; 0: the kind has no levels

    void SetLevelPrice(int32_t levelLimit, PlacePrice price);
    // For kinds of which each step of the list opens one more.
    void SetLevelPriceOPenType(const std::vector<BlueprintStorage::OpenLevelLimit>& openLevList);
    void SetFPLimit(int32_t fieldPoints); // that the town must have

    PlacePrice Price() const { return price; }
    bool ShowsPrice() const { return showsPrice; }
    int32_t LevelLimit() const { return levelLimit; }
    bool IsLevelLock() const { return isLevelLock; }
    int32_t FieldPointLimit() const { return fieldPointLimit; }
    bool IsFPLimit() const { return isFPLimit; }
    bool ShowsCount() const { return IsForSale() && possibleCount != 0; }
    bool IsCountLimit() const { return ShowsCount() && inFieldCount >= possibleCount; }
    bool IsTownRefLock() const { return townRefLock; } // it is moving, and still stands in the area on screen
    bool CanPlace() const { return !isLevelLock && !isFPLimit && !IsCountLimit() && !townRefLock; }

private:
    bool IsForSale() const { return !moving && heldCount == 0; }

    const bool moving;
    const bool townRefLock;
    PlacePrice price;
    bool showsPrice = false;
    int32_t levelLimit = 0;
    bool isLevelLock = false;
    int32_t fieldPointLimit = 0;
    bool isFPLimit = false;
};
