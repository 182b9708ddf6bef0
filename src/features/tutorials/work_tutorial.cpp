#include "features/tutorials/work_tutorial.h"
#include "ui/framework/cutscene_ui_trigger.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"

void WorkTutorial::LeadTo(Ptr<SceneObject> opener) {
    CutsceneUITrigger::ClearExclusiveTouchTarget(/*hideArrow=*/true); // an arrow may be left over from a closed screen
    WidgetManager::Instance().Show<ArrowWidget>(ArrowWidget::InTown)->SetTarget(opener, HeightOfArrow());
    UIManager::Instance().SetExclusiveTouchTarget(opener);
}

void WorkTutorial::StopLeading() {
    WidgetManager::Instance().Hide(ArrowWidget::InTown);
    UIManager::Instance().ClearExclusiveTouchTarget();
}

Ptr<SceneObject> WorkTutorial::ButtonOfMenu(ActionButtonID id) {
    auto menu = WidgetManager::Instance().Get<TargetActionWidget>();
    return menu && menu->IsExpanded() ? menu->GetButton(id) : nullptr;
}

Routine WorkTutorial::LeadThroughWork() {
    while (!Waiting().empty() && HasEnoughForAll()) {
        isLeading = false;
        while (!Waiting().empty() && HasEnoughForAll()) {
            Guide();
            YIELD();
        }
        StopAnim();
        StopLeading();
        while (!UIManager::Instance().IsBasicState()) YIELD(); // until the response has arrived
    }
    UIManager::Instance().DeselectObject();
}

// Shows how to drag the tool, or leads the player to its menu if that is closed. Called every frame.
void WorkTutorial::Guide() {
    auto& ui = UIManager::Instance();
    if (Tool() && !ui.IsItemDragging()) {
        if (std::exchange(isLeading, false)) StopLeading();
        auto tool = [self = Ref(this)] { return self->Tool(); };
        auto waiting = [self = Ref(this)] {
            constexpr size_t MostShown = 9;
            auto things = self->Waiting();
            things.resize(std::min(things.size(), MostShown));
            return things;
        };
        return StartAnim(ShowDrag(tool, waiting, Drags::ItsPicture));
    }
    StopAnim();
    if (isLeading || ui.IsItemDragging() || !ui.IsBasicState()) return;
    isLeading = true;
    Vec3 place = Opener()->WorldPosition(); // the camera has to go there, because the player can't move it
    Look({place.x, place.z}, WorkView);
    LeadTo(Opener());
}
