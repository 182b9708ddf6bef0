#pragma once
#include "features/tutorials/tutorial_base.h"
#include "foundation/math/grid_pos.h"
#include "ui/states/placement/placeable_kind.h"

// Base of the tutorials in which the player buys something for their town.
class PurchaseTutorial : public TutorialBase {
protected:
    struct Purchase {
        IdentifierType kind;
        int32_t refId;
        GridPos place; // the place to which the animated finger drags the object
        Condition isDone;
        Ref<Orvo::GrSize> area = nullptr; // the object's size; null: no place is recommended to the player
        Ref<Orvo::Vector2f> pivotOffset = nullptr;
        bool isOneOfMany = false; // after the first, a place is recommended only if the object doesn't fit where it is
    };
    // Leads the player from the HUD's button through the catalogue to the place, as often as needed. The routine ends
    // early if the player can't buy another of these objects. At its end, it closes all screens.
    Routine LeadToPurchase(Purchase purchase);
    static bool CanBuy(IdentifierType kind, int32_t refId); // the level allows one more, and the player has the money

    // Searches from `start` for a place with room for an object of that size. The pivot can be off-centre.
    static GridPos FindFreePlace(GridPos start, Ref<Orvo::GrSize> area, Ref<Orvo::Vector2f> pivotOffset);

    // Shows the player how to finish a building site: by speeding it up, and by bringing what it still needs. If they
    // lack any of that, the routine only shows them what is missing, and ends early.
    Routine LeadToFinishBuilding(Finder site, Condition isUnfinished);

private:
    void Guide(const Purchase& purchase);
    bool ShowDragOrPointAtTab(const Purchase& purchase);
    void PointAtPlaceButton();
    void Recommend(const Purchase& purchase);
    bool hasScrolled = false;  // has scrolled to the card since the catalogue was last opened
    int placedBefore = 0;      // how many of these objects the town had before the purchase
    Ptr<SceneObject> landmark; // an empty object at the purchase's place; the finger drags to it
};
