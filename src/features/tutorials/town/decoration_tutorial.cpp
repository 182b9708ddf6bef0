// Tutorial for the first decoration that can be used: the hay cart.
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "features/tutorials/purchase_tutorial.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "world/buildings/facility_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"

namespace {
// There are two ways in: the cart can be bought now, or it already stands there unfinished.
// Otherwise the tutorial closes at once. PurchaseTutorial leads through the buying and building,
// and Play and Buy add the talks and the camera.
class T_FieldDeco final : public PurchaseTutorial {
    std::optional<Pose> GetPlayerSpawnPointOnGameStart() const override { return StandingAt({}); }

    static Ref<FacilityController> Cart() { return FacilityManager::Instance().FindByRefID(FieldDecoRefID_Cart); }
    // A controller alone isn't enough: one whose No is 0 doesn't count as placed.
    static bool IsPlaced() { return Cart() && Cart()->ID().No != 0; }
    // Also false if there is no placed cart, so a false result alone doesn't mean that it is
    // finished.
    static bool IsUnfinished() { return IsPlaced() && Cart()->Data->IsUnfinished(); }

    Routine Play() override {
        const Vec2 wizAtSquare{-39.5f, 11};
        auto row = Row<Blueprint::Facility>(FieldDecoRefID_Cart);
        // Decided once, before the first wait. Room is required as well, because Buy has to lead
        // the player to a free place.
        bool canBuy = !IsPlaced() && CanBuy(IdentifierType::Facility, FieldDecoRefID_Cart) &&
                      GridSystem::Instance().FindEmptyOutdoorGrid(row->Area->Width, row->Area->Height);
        if (canBuy || IsUnfinished()) {
            YIELD(WaitUntilPlayerIdle());
            AimCameraAtPlayer();
            YIELD(WaitForSeconds(1));
            GameManager->Scene->CameraController->SetZoomRate(NearView);
            PutNpc(NpcRefID_Wiz, wizAtSquare);
            YIELD();
            if (canBuy) YIELD(Buy(row));
            // Also serves a cart that was unfinished from the start. If Buy ended without a cart,
            // IsUnfinished is false, and the routine goes straight to its clean-up.
            YIELD(LeadToFinishBuilding([] { return Cart() ? Cart()->GetSceneObject() : nullptr; }, IsUnfinished));
            // Both tests are needed, because the routines above can end early, with no cart or
            // with an unfinished one.
            if (IsPlaced() && !IsUnfinished()) YIELD(Talk(NpcRefID_Wiz, "g07_point", /*walksUp=*/true));
            ReturnNpcHome(NpcRefID_Wiz);
        }
        YIELD(Close());
    }

    Routine Buy(Ref<Blueprint::Facility> row) {
        constexpr float Far = 2;
        YIELD(Talk(NpcRefID_Wiz, "g07_fielddeco", /*walksUp=*/true));
        // The camera and the purchase share this result, so the player is shown the same place to
        // which the finger drags.
        GridPos place = FindFreePlace({-38, 2}, row->Area, row->PivotOffset);
        Look({float(place.gridX), float(place.gridY)}, Far);
        YIELD(WaitForSeconds(1));
        // IsPlaced already holds while the cart is a building site, so this ends before the
        // building is finished.
        YIELD(LeadToPurchase({.kind = IdentifierType::Facility,
            .refId = FieldDecoRefID_Cart,
            .place = place,
            .isDone = IsPlaced,
            .area = row->Area,
            .pivotOffset = row->PivotOffset}));
        AimCameraAtPlayer();
        YIELD(WaitForSeconds(1));
        // Wiz says that the player has the materials. But they may have been spent on a larger barn.
        bool hasMaterials = Shortfall::Of(MaterialsOf(*row)).IsNone();
        if (IsPlaced() && hasMaterials) YIELD(Talk(NpcRefID_Wiz, "fielddeco_32", /*walksUp=*/true));
    }
};
TUTORIAL(T_FieldDeco)
}
