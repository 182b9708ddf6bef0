// Tutorials for deliveries: the dock with its rafts, and the dwellers who run errands.
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "features/dwellers/orders/dweller_order_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/craft.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/slot_building_controller.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

namespace {
// Base of the tutorials in this file: Wiz has found something that nobody uses, and the player looks at it.
class DeliveryTutorial : public TutorialBase {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

protected:
    Routine Show(Ptr<SceneObject> thing, Vec2 wiz, std::string screen) {
        PutNpc(NpcRefID_Wiz, wiz);
        YIELD(WaitUntilPlayerIdle());
        YIELD(Talk(NpcRefID_Wiz, "g_raftdock_comeon"));
        Look(wiz, NearView);
        YIELD(WaitForSeconds(2));
        YIELD(Talk(NpcRefID_Wiz, "g_raftdock_fix", /*walksUp=*/true));
        Look(thing, FarView);
        YIELD(WaitForSeconds(2));
        YIELD(PointInTownUntil(thing, [screen] { return IsOpen(screen); }));
        YIELD(WaitForSeconds(1));
        YIELD(Talk(NpcRefID_Wiz, "g_raftdock_bye"));
        UIManager::Instance().DeselectTarget(thing);
        UIManager::Instance().ChangeToBasicState();
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
        ReturnNpcHome(NpcRefID_Wiz);
    }
};

class T_Dock final : public DeliveryTutorial {
    Routine Play() override { // shows the dock only if it hasn't been repaired yet
        constexpr int Broken = 1;
        auto dock = BuildingManager::Instance().FindByType(Blueprint::SlotBuildingType::Dock);
        if (dock && dock->Data->BuildingRef->Grade == Broken)
            YIELD(Show(dock->GetSceneObject(), {-38.5f, -22.5f}, TargetActionWidget::Id));
        YIELD(Close());
    }
};
TUTORIAL(T_Dock)

class T_Delivery final : public DeliveryTutorial {
    Routine Play() override {
        YIELD(Show(GameManager->Scene->GetGround()->callDwellerOrder, {-9, -22.5f}, DwellerOrderWidget::Id));
        YIELD(Close());
    }
};
TUTORIAL(T_Delivery)
}
