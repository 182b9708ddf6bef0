/*
 * Fills the notice with one of three messages. The two about a level share ShowLimit, which brings
 * the name area back, so the same notice can switch between messages.
 */
#include "features/level_up/level_lock_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(LevelLockWidget, PopupBaseType0)

void LevelLockWidget::SetUseLevelLimit(int levelLimit, std::string name) {
    ShowLimit(StringUtil::GetUIString("LevLockAvailable", std::to_string(levelLimit)), name);
}

void LevelLockWidget::SetExpandLevelLimit(int levelLimit, std::string name) {
    ShowLimit(StringUtil::GetUIString("LevLockExpand", std::to_string(levelLimit)), name);
}

void LevelLockWidget::ShowLimit(std::string limit, std::string name) {
    text->text = limit;
    thingName->text = name;
    bottom->SetActive(true); // SetComingSoon may have hidden it
}

void LevelLockWidget::SetComingSoon() {
    text->text = StringUtil::GetUIString("Coming_Soon");
    bottom->SetActive(false);
}

// Clears the selection as well, since hiding the notice alone would leave the object selected.
void LevelLockWidget::OnNavigateBack() {
    UIManager::Instance().DeselectObject();
    Hide();
}
