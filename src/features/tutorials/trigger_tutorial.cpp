// What all tutorials of a building's first time share.
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/achievement.h"
#include "ui/framework/overlays/tutorial_guide_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

bool TriggerTutorial::IsCanPlay() const { return TutorialBase::IsCanPlay() && UIManager::Instance().IsFreeUIState(); }

Routine TriggerTutorial::Prepare() {
    YIELD(TutorialBase::Prepare());
    auto& widgets = WidgetManager::Instance();
    if (!widgets.IsActive(TutorialGuideWidget::Id)) widgets.Show(TutorialGuideWidget::Id);
}

Ptr<Running> TriggerTutorial::Await(Ptr<Running> step) { return awaited = step; }

void TriggerTutorial::Finally() {
    if (awaited) awaited->Stop();
    TutorialBase::Finally();
    auto& cutscenes = CutsceneManager::Instance();
    CancelTutorial();
    if (TutorialRef) cutscenes.AddPlayedTriggerTutorial(TutorialRef->ID);
    cutscenes.Stop();
}

void TriggerTutorial::CancelTutorial() { CutsceneManager::Instance().SetPlayingTriggerTutorial(0); }
