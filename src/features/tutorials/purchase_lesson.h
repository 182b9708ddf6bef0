#pragma once
#include "features/tutorials/tutorial_base.h"
#include "foundation/math/grid_pos.h"
#include "ui/states/placement/placeable_kind.h"

// Base of the lessons in which the player buys something for his town.
class PurchaseLesson : public TutorialBase {
protected:
    struct Purchase {
        IdentifierType kind;
        int32_t refId;
        GridPos place; // where the finger drags it
        Condition isDone;
        Ref<Orvo::GrSize> area = nullptr; // of what is to stand exactly there; none: it fits in many places
        Ref<Orvo::Vector2f> pivotOffset = nullptr;
        bool isOneOfMany = false; // the others go beside it, and only what doesn't fit there gets a place
    };
    // From the HUD's button through the catalogue to the place, as often as it takes. It ends early when the player can
    // buy no more of them. Everything is closed then.
    Routine LeadToPurchase(Purchase purchase);
    static bool CanBuy(IdentifierType kind, int32_t refId); // the level allows one more, and the money is there

    // The first one from `start` on that has room for a thing of that size, which may have its pivot beside its middle.
    static GridPos FreePlace(GridPos start, Ref<Orvo::GrSize> area, Ref<Orvo::Vector2f> pivotOffset);

    // Of what stands there as a site. The player hastens it, and brings what it still needs. It ends early when he lacks that.
    Routine FinishBuilding(Finder site, Condition isUnfinished);

private:
    void Guide(const Purchase& purchase);
    bool PointAtCard(const Purchase& purchase);
    void PointAtPlaceButton();
    void Recommend(const Purchase& purchase);
    bool hasScrolled = false;  // to the card, since the catalogue was opened
    int placedBefore = 0;      // how many of them the town had
    Ptr<SceneObject> landmark; // on that place, for the finger
};
