/*
 * Opens the dragon boat orders when the delivery pot is tapped, or tells the player which level
 * they need. The player's own level is compared with the one BoatData requires, whoever owns the
 * town.
 */
#include "core/locale/string_util.h"
#include "features/level_up/level_lock_widget.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/boat_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

// Opens the orders of the dragon boats. Works in every town.
class DeliveryPotActionShipStuff final : public TargetActionBaseWithNew<DeliveryPotActionShipStuff> {
public:
    DeliveryPotActionShipStuff() : TargetActionBaseWithNew(ActionButtonID::ShipStuff) {}

    void Run() override {
        auto pot = Context()->target();
        // Reaching the required level is enough: if it were 10, a player at 9 would get the lock
        // and one at 10 the orders.
        if (DataManager::Instance().MyAvatar->Level < BoatData::RequiredLevel()) {
            SceneHelper::SelectVFX::Play(pot, /*multiSelect=*/false);
            return WidgetManager::Instance().Show<LevelLockWidget>(pot)->SetUseLevelLimit(
                BoatData::RequiredLevel(), StringUtil::GetUIString("FieldProp_DeliveryPot"));
        }
        // Not reached when the level is too low, so that path doesn't clear the selection here.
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
