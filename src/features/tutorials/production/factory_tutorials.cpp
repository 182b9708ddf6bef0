// Tutorials for the first feed, the bakery, and the first bread.
#include "characters/base/character_base.h"
#include "features/tutorials/factory_tutorial.h"
#include "features/tutorials/purchase_tutorial.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/production/ranch_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace {
// Teaches the player to mix feed for the cows, to buy and finish the bakery, and to bake bread in
// it. The two production tutorials describe the product and leave the leading to the inherited
// Make, while the bakery's tutorial goes through a purchase and then the building work. All three
// look first at what the player already has, so finished steps are passed over. The bread depends
// on the bakery, which is the factory that its recipe is made in.
class T_ProduceFeed final : public FactoryTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

    // Without a pasture nobody is hungry, so the result is 0.
    static int HungryCows() {
        auto ranch = RanchManager::Instance().FindByRefID(RanchRefID);
        return ranch ? ranch->Data->CalcHungryLivestockCount() : 0;
    }
    static bool HasEnough() {
        // Asks for at least one piece: three hungry cows need 3, but no hungry cows still need 1.
        // So a player without feed learns to make it in that case too.
        return DataManager::Instance().MyAvatar->GetStuffCount(ItemRefID_CowFeed) >= std::max(HungryCows(), 1);
    }

    Routine Play() override {
        if (!HasEnough())
            YIELD(Make({.factory = FactoryRefID_ForageMixer,
                .recipe = ItemRefID_CowFeed,
                .invitation = "t4_hungry_chicken",
                .hurry = "t3_use_diamond"}));
        YIELD(Close());
    }
};
TUTORIAL(T_ProduceFeed)

class T_BuyBakery final : public PurchaseTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({-31.5f, 11}); }
    Routine Prepare() override { return PrepareAtFarm(); }

    static Ref<FactoryController> Bakery() { return FactoryManager::Instance().FindByRefID(FactoryRefID_Bakery); }
    // A bakery still being placed can be found already, but has no positive ID. As the purchase's
    // isDone, this keeps the player there until the bakery has one.
    static bool IsPlaced() { return Bakery() && Bakery()->Data->FactoryID > 0; }
    static bool IsUnfinished() { return IsPlaced() && Bakery()->Data->IsUnfinished(); }

    Routine Play() override {
        YIELD(WaitUntilPlayerIdle());
        if (!IsPlaced() && CanBuy(IdentifierType::Factory, FactoryRefID_Bakery)) {
            YIELD(Talk(NpcRefID_Wiz, "t13_buyBakery", /*walksUp=*/true));
            YIELD(Buy());
        }
        // Independent of the purchase above, so a player who already has an unfinished bakery
        // continues with the building work.
        if (IsUnfinished()) YIELD(Build());
        YIELD(Close());
    }

    Routine Buy() {
        // The area and pivot come from the bakery's skin. They are used both to search for the
        // place and to lead the purchase.
        auto skin = FactoryData::SkinOfKind(FactoryRefID_Bakery);
        GridPos place = FindFreePlace({-21, 21}, skin->Area, skin->PivotOffset);
        Look({float(place.gridX), float(place.gridY)}, WorkView);
        YIELD(WaitForSeconds(1));
        YIELD(LeadToPurchase({.kind = IdentifierType::Factory,
            .refId = FactoryRefID_Bakery,
            .place = place,
            .isDone = IsPlaced,
            .area = skin->Area,
            .pivotOffset = skin->PivotOffset}));
    }

    Routine Build() {
        // The line is left out if the building has already passed this state.
        if (Bakery()->Data->IsWaitForBuild()) YIELD(Talk(NpcRefID_Wiz, "t13_crop"));
        YIELD(WaitForSeconds(1));
        // Passes a function instead of the object, so the bakery is looked up whenever the target
        // is asked for.
        YIELD(LeadToFinishBuilding([] { return Bakery()->GetSceneObject(); }, IsUnfinished));
        YIELD(Talk(NpcRefID_Wiz, "t13_bread"));
    }
};
TUTORIAL(T_BuyBakery)

class T_ProduceBread final : public FactoryTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt(BesideRanch); }
    Routine Prepare() override { return PrepareAtFarm(); }

    Routine Play() override {
        // A single bread in stock is enough to skip the lesson, and with it the wait for a new
        // level.
        if (DataManager::Instance().MyAvatar->GetStuffCount(ItemRefID_Bread) == 0) {
            YIELD(Make({.factory = FactoryRefID_Bakery, .recipe = ItemRefID_Bread, .hurry = "breadfinish"}));
            YIELD(WaitForLevelUp());
        }
        YIELD(Close());
    }
};
TUTORIAL(T_ProduceBread)
}
