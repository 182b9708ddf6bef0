// Actions for the clothes shop and the furniture shop.
#include "actions/buildings/building_actions.h"

using ShopActionEnter = BuildingActionEnter<IdentifierType::Shop>;
// The template brings its own Run() and Decide(), so a shop differs from a beauty shop here only
// by its type.
TARGET_ACTION(ShopActionEnter, 23)
using ShopActionUpgrade = BuildingActionUpgrade<IdentifierType::Shop>;
TARGET_ACTION(ShopActionUpgrade, 24)
using ShopActionRepair = BuildingActionRepair<IdentifierType::Shop>;
TARGET_ACTION(ShopActionRepair, 25)

class ShopActionSelect final : public TargetActionBaseWithNew<ShopActionSelect> {
public:
    ShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::ShopSelect) {}
    // Unlike the beauty shop, this doesn't go through Select(), so a tap never sends a request to
    // complete construction.
    void Run() override { BuildingActions::PlayTouchVFX(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Shop) SetActionRunAsDefault();
    }
};
TARGET_ACTION(ShopActionSelect, 26)
