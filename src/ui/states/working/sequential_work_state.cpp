/*
 * Works through the targets one at a time. Update waits for playerIdle, clears it and hands the
 * front target to TryToNextTarget; FinishTarget then removes that target, counts it and sets
 * playerIdle again. StartWalking sets the flag for the first target, and an empty list ends the
 * state.
 */
#include "ui/states/working/sequential_work_state.h"
#include "characters/base/character_base.h"
#include "features/main_hud/locators/avatar_locator_widget.h"
#include "foundation/text/format.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/working/work_steps.h"
#include "world/objects/object_controller.h"

void SequentialWorkState::Enter() {
    WorkStateBase::Enter();
    UndoOnLeave(WorkSteps::ZoomRestorer());
    UndoOnLeave(WorkSteps::PutToolAway);
    gaugeSlider = AvatarLocatorWidget::FindOrCreateFor(StateSteps::PlayersCharacter())->GetWorkingSlider();
}

// Runs every frame, because more targets may be added while the tool is still being dragged.
void SequentialWorkState::ShowProgress() {
    // Finished targets have left the list, so both numbers are added: 2 done and 3 waiting give
    // 2/5.
    int all = workedCount + int(Targets().size());
    gaugeSlider->Set(float(workedCount) / float(std::max(all, 1)));
    gaugeSlider->object->Find("Rate")->Get<TextLabel>()->text = Format("{0}/{1}", workedCount, all);
}

void SequentialWorkState::Update() {
    ShowProgress();
    if (!playerIdle) return;
    if (Targets().empty()) return UIManager::Instance().ChangeToBasicState();
    playerIdle = false;
    TargetSelection next = Targets().front();
    // A destroyed target counts as worked, and the next one follows in the next frame.
    if (!next.gameObject) return FinishTarget(next.controller);
    WorkSteps::LookAtWork(next.gameObject);
    TryToNextTarget(next);
}

Action<> SequentialWorkState::EndIfLastTarget() {
    return WhileCurrent([self = Ptr(this)] {
        if (self->Targets().size() < 2) UIManager::Instance().ChangeToBasicState();
    });
}

void SequentialWorkState::FinishTarget(Ref<ObjectController> controller) {
    if (!RemoveFromMultiTargetSelection(controller)) return;
    ++workedCount;
    playerIdle = true;
}
