/*
 * Answers a tap on the delivery pot. Decide claims every such tap without looking at the level,
 * and Run then either shows the lock with the level that is needed or opens the screen of the boat
 * orders.
 */
#include "core/locale/string_util.h"
#include "features/level_up/level_lock_widget.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

// The dragons at the pot carry the goods of the boats, in every town.
class DeliveryPotActionShipStuff final : public TargetActionBaseWithNew<DeliveryPotActionShipStuff> {
public:
    DeliveryPotActionShipStuff() : TargetActionBaseWithNew(ActionButtonID::ShipStuff) {}

    void Run() override {
        constexpr auto permit = Blueprint::PermitActionType::BoatOrder;
        auto pot = Context()->target();
        // Checked here and not in Decide, so that a player below the level learns what is missing
        // instead of getting no answer.
        if (!BlueprintStorage::CheckActionPermitLevel(permit)) {
            SceneHelper::SelectVFX::Play(pot, /*multiSelect=*/false);
            return WidgetManager::Instance().Show<LevelLockWidget>(pot)->SetUseLevelLimit(
                BlueprintStorage::GetActionPermitLevel(permit), StringUtil::GetUIString("FieldProp_DeliveryPot"));
        }
        // Only on the way to the screen; the refusal above returns before it and leaves the
        // selection as it is.
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(pot);
        UIManager::Instance().ChangeToGUIView<DragonBoatWidget>(GUIViewOption::Default);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::DeliveryPot) SetActionRunAsDefault();
    }
};
TARGET_ACTION(DeliveryPotActionShipStuff, 22)
