/*
 * Fills in the three texts of the notice for a locked piece of land, and ends the selection when
 * the player goes back.
 */
#include "features/towns/field_point_lock_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(FieldPointLockWidget, PopupBaseType0)

void FieldPointLockWidget::SetLimit(int fieldPointLimit, const std::string& name) {
    // The limit is turned into text first, because it's inserted into a translated sentence.
    limit->text = StringUtil::GetUIString("FieldPointLock1", ToNumberString(fieldPointLimit));
    advice->text = StringUtil::GetUIString("FieldPointLock2");
    nameLabel->text = name;
}

void FieldPointLockWidget::OnNavigateBack() { UIManager::Instance().DeselectObject(); }
