// Base of the tutorials that play when the player has a building for the first time.
#include "features/tutorials/cutscene_manager.h"
#include "features/tutorials/tutorial_base.h"
#include "protocol/achievement.h"
#include "ui/framework/overlays/tutorial_guide_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Lets a tutorial start just in a free UI state, shows the guide widget before it plays, and at
// the end clears the playing mark, records the tutorial as played and stops the cutscene.
bool TriggerTutorial::IsCanPlay() const { return TutorialBase::IsCanPlay() && UIManager::Instance().IsFreeUIState(); }

Routine TriggerTutorial::Prepare() {
    YIELD(TutorialBase::Prepare());
    auto& widgets = WidgetManager::Instance();
    if (!IsOpen<TutorialGuideWidget>()) widgets.Show(TutorialGuideWidget::Id);
}

void TriggerTutorial::Finally() {
    TutorialBase::Finally();
    auto& cutscenes = CutsceneManager::Instance();
    CancelTutorial();
    // Recorded even when Play gave up early; without a TutorialRef there is no ID to record.
    if (TutorialRef) cutscenes.AddPlayedTriggerTutorial(TutorialRef->ID);
    cutscenes.Stop();
}

void TriggerTutorial::CancelTutorial() { CutsceneManager::Instance().SetPlayingTriggerTutorial(0); }
