/*
 * Turns a tap on the post box into the advert paper's screen, provided that the player's level
 * allows it. Decide checks just the type of the object.
 */
#include "actions/landmarks/level_refusal.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

// Opens the newspaper with the adverts of the road shops. Works in every town.
class PostBoxActionSelect final : public TargetActionBaseWithNew<PostBoxActionSelect> {
public:
    PostBoxActionSelect() : TargetActionBaseWithNew(ActionButtonID::PostBoxSelect) {}

    void Run() override {
        auto box = Context()->target();
        // Applies to visitors too, since it depends on the player's level and not on the town.
        if (RefuseBelowLevel(box, Blueprint::PermitActionType::RoadShopAdvertPaper, "FieldProp_AdPaper")) return;
        UIManager::Instance().DeselectObject();
        SceneHelper::SelectVFX::PlayOnce(box);
        UIManager::Instance().ChangeToGUIView("AdPaper Widget", GUIViewOption::NoHUD);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::PostBox) SetActionRunAsDefault();
    }
};
TARGET_ACTION(PostBoxActionSelect, 59)
