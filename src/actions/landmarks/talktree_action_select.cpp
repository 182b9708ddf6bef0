/*
 * Responds to taps on the tree in every town, but checks the level and opens the screen just for
 * the owner.
 */
#include "actions/landmarks/level_refusal.h"
#include "features/flower_garden/flower_widget.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

// Opens the flower garden at the talking tree. Only the town's owner can do this.
class TalktreeActionSelect final : public TargetActionBaseWithNew<TalktreeActionSelect> {
public:
    TalktreeActionSelect() : TargetActionBaseWithNew(ActionButtonID::TalktreeSelect) {}

    void Run() override {
        auto tree = Context()->target();
        if (DataManager::Instance().IsInMyTown()) {
            if (RefuseBelowLevel(tree, Blueprint::PermitActionType::Flower, "FieldProp_Flower")) return;
            UIManager::Instance().ChangeToGUIView<FlowerWidget>(GUIViewOption::Default);
        }
        // Reached by visitors and after the screen has been opened. A refusal returns earlier and
        // keeps the tree selected for its notice.
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(tree);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Talktree) SetActionRunAsDefault();
    }
};
TARGET_ACTION(TalktreeActionSelect, 66)
