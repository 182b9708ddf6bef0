/*
 * Handles a tap on a name plate by clearing the selection, choosing between editing and reading,
 * and playing the effect once. Decide accepts plates in every town, so the choice between owner
 * and visitor falls in Run.
 */
#include "features/placement/name_plate_widget.h"
#include "state/data_manager.h"
#include "state/town/name_plate_data.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"
#include "world/objects/identity.h"

// Lets the owner write on a name plate. Visitors see a tooltip.
class NamePlateActionSelect final : public TargetActionBaseWithNew<NamePlateActionSelect> {
public:
    NamePlateActionSelect() : TargetActionBaseWithNew(ActionButtonID::NamePlateSelect) {}

    void Run() override {
        auto& data = DataManager::Instance();
        auto tapped = Context()->identity();
        UIManager::Instance().DeselectObject();
        if (data.IsInMyTown()) {
            // The plates are stored under the number of the instance ID, without its type.
            auto plate = At(data.NamePlates, tapped->ID().No);
            UIManager::Instance().ChangeToGUIView<NamePlateWidget>(
                GUIViewOption::Default, [plate](auto screen) { screen->plate = plate; });
        } else {
            // Hidden first so that a tooltip from an earlier tap starts anew. The plate is passed
            // as a field decoration, not under its own type.
            WidgetManager::Instance().Hide(TooltipOutdoorProp::Id);
            WidgetManager::Instance().Show<TooltipOutdoorProp>()->UpdateView(
                tapped->refID, tapped->object, IdentifierType::FieldDeco);
        }
        SceneHelper::SelectVFX::PlayOnce(tapped->object);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::NamePlate) SetActionRunAsDefault();
    }
};
TARGET_ACTION(NamePlateActionSelect, 72)
