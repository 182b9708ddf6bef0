// What a tap on the clothes shop or the furniture shop offers.
#include "ui/states/target_actions/buildings/building_actions.h"

// Like the other actions here, this one only narrows the shared building steps to shops: Decide
// looks at the tap and may offer the action, and Run later acts on the same tap through Context().
class ShopActionEnter final : public TargetActionBaseWithNew<ShopActionEnter> {
public:
    ShopActionEnter() : TargetActionBaseWithNew(ActionButtonID::BuildingEnter) {}
    void Run() override { BuildingActions::WalkInAndVisit(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // The type is tested first because CanBeEntered accepts other buildings as well, which
        // have actions of their own.
        if (tap.idType() == IdentifierType::Shop && BuildingActions::CanBeEntered(tap)) SetActionActive();
    }
};
TARGET_ACTION(ShopActionEnter, 23)

class ShopActionUpgrade final : public TargetActionBaseWithNew<ShopActionUpgrade> {
public:
    ShopActionUpgrade() : TargetActionBaseWithNew(ActionButtonID::BuildingUpgrade) {}
    void Run() override { BuildingActions::OpenUpgradeScreen(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // Without the type test this button would also appear for other buildings that have a next
        // grade.
        if (tap.idType() == IdentifierType::Shop && BuildingActions::CanBeUpgraded(tap)) SetActionActive();
    }
};
TARGET_ACTION(ShopActionUpgrade, 24)

class ShopActionRepair final : public TargetActionBaseWithNew<ShopActionRepair> {
public:
    ShopActionRepair() : TargetActionBaseWithNew(ActionButtonID::BuildingRepair) {}
    void Run() override { BuildingActions::OfferOpening(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // DecideRepair gets the action itself and sets its state, so there is no result to test
        // here.
        if (tap.idType() == IdentifierType::Shop) BuildingActions::DecideRepair(*this, tap);
    }
};
TARGET_ACTION(ShopActionRepair, 25)

class ShopActionSelect final : public TargetActionBaseWithNew<ShopActionSelect> {
public:
    ShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::ShopSelect) {}
    void Run() override { BuildingActions::PlayTouchVFX(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        // No further condition, so a shop that can be neither entered, upgraded nor opened still
        // answers a tap.
        if (tap.idType() == IdentifierType::Shop) SetActionRunAsDefault();
    }
};
TARGET_ACTION(ShopActionSelect, 26)
