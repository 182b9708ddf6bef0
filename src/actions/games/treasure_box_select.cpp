/*
 * Lets a visitor open a treasure box and see what it holds. The first tap on a closed box sends
 * the request, marks the box as opened and opens its lid in the scene; later taps go straight to
 * the screen. Decide takes the tap in any town, so Run turns away the owner.
 */
#include "features/treasure_box/treasure_box_widget.h"
#include "protocol/gacha.h"
#include "requests/social/treasure_box_requests.h"
#include "state/data_manager.h"
#include "state/town/field_object_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"
#include "world/effects/tip_icon_manager.h"
#include "world/objects/identity.h"
#include "world/pickups/treasure_box_manager.h"

// Opens the lid of a treasure box in another player's town and offers its contents.
class TreasureBoxSelect final : public TargetActionBaseWithNew<TreasureBoxSelect> {
public:
    TreasureBoxSelect() : TargetActionBaseWithNew(ActionButtonID::TreasureBox) {}

    void Run() override {
        auto touched = Context()->target();
        auto box = At(DataManager::Instance().TreasureBoxes, Context()->identity()->refID);
        UIManager::Instance().DeselectObject();
        // The tap only clears the selection in the player's own town, for a box that is no longer
        // in the data, or for a locked one.
        if (DataManager::Instance().IsInMyTown() || !box || box->IsLocked()) return;
        TipIconManager::Instance().Hide(Blueprint::TipIconType::TreasureBox);
        if (box->TreasureBoxState == Orvo::TreasureBoxState::Closed) {
            NetworkHelper::SendTreasureBoxOpen(box->TreasureBoxRef->ID);
            box->SetState(Orvo::TreasureBoxState::Opened); // otherwise a second tap would send the request again
            // The box may have no controller in the scene. Its state and the screen don't depend
            // on one.
            if (auto ctrl = TreasureBoxManager::Instance().Ctrls.GetOrNull(box->InstanceID)) ctrl->OpenBox();
        }
        UIManager::Instance().ChangeToGUIView<TreasureBoxWidget>(
            GUIViewOption::Default, [box](auto screen) { screen->SetTreasureBoxInfo(box); });
        SceneHelper::SelectVFX::PlayOnce(touched);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::TreasureBox) SetActionRunAsDefault();
    }
};
TARGET_ACTION(TreasureBoxSelect, 100)
