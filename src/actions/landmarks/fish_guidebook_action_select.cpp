/*
 * Opens the fish guidebook for a town's owner whose level allows fishing. A visitor's tap is taken
 * too, but gets just the touch effect.
 */
#include "actions/buildings/building_actions.h"
#include "actions/landmarks/level_refusal.h"
#include "features/fishing/fish_guidebook_widget.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"

// Opens the fish guidebook at the stand by the cove. Only the town's owner can do this.
class FishGuidebookActionSelect final : public TargetActionBaseWithNew<FishGuidebookActionSelect> {
public:
    FishGuidebookActionSelect() : TargetActionBaseWithNew(ActionButtonID::FishGuidebookSelect) {}

    void Run() override {
        if (!DataManager::Instance().IsInMyTown()) return BuildingActions::PlayTouchVFX(*Context());
        // RefuseBelowLevel returns true once it has turned the player down, so nothing more is
        // done here. Visitors have already left by this point, so their level isn't compared.
        if (RefuseBelowLevel(Context()->target(), Blueprint::PermitActionType::Fishing, "FieldProp_FishGuidebook"))
            return;
        UIManager::Instance().ChangeToGUIView<FishGuidebookWidget>(GUIViewOption::NoHUD);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::FishGuidebook) SetActionRunAsDefault();
    }
};
TARGET_ACTION(FishGuidebookActionSelect, 65)
