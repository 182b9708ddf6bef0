/*
 * Forwards a tap on the button to CutsceneManager and keeps no state itself.
 */
#include "ui/framework/overlays/tutorial_guide_widget.h"
#include "engine/object/component_type.h"
#include "features/tutorials/cutscene_manager.h"

COMPONENT(TutorialGuideWidget, PopupBaseType1, (), (OnClickSkip))

void TutorialGuideWidget::OnClickSkip() { CutsceneManager::Instance().Skip(); }
