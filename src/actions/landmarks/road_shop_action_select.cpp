/*
 * Leads from a tap on the stall to its screen, with the level check in between. Owner and guest
 * take the same path here.
 */
#include "actions/landmarks/level_refusal.h"
#include "core/game/game_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"
#include "world/landmarks/road_shop.h"

// Opens the roadside stall, where the town's owner sells goods and guests buy them.
class RoadShopActionSelect final : public TargetActionBaseWithNew<RoadShopActionSelect> {
public:
    RoadShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::RoadShopSelect) {}

    void Run() override {
        auto stall = Context()->target();
        // RoadShop supplies the permit. The return leaves the stall selected for the notice, so
        // the deselection has to stay below this line.
        if (RefuseBelowLevel(stall, RoadShop::Permit(), "FieldProp_RoadShop")) return;
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(stall);
        UIManager::Instance().ChangeToGUIView("RoadShop Widget", GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::RoadShop) SetActionRunAsDefault();
    }
};
TARGET_ACTION(RoadShopActionSelect, 61)
