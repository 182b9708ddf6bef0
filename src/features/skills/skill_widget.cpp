/*
 * Switches between two views, and keeps only the selected tab's view active and filled; each
 * refresh resets that view.
 */
#include "features/skills/skill_widget.h"
#include "engine/object/component_type.h"

COMPONENT(SkillWidget, PopupBaseType1, (), (RefreshView))

void SkillWidget::ChangeTab(int index) {
    tabs->Select(index);
    RefreshView();
}

void SkillWidget::RefreshView() {
    skillView->SetActive(tabs->Current() == Skills);
    exchangeView->SetActive(tabs->Current() == Exchange);
    tabs->Current() == Skills ? skillView->ResetSkillView() : exchangeView->ResetView();
}
