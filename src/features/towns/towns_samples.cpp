#include "core/locale/string_util.h"
#include "features/towns/field_point_lock_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Field Point Lock Widget") {
    WidgetManager::Instance().Show<FieldPointLockWidget>()->SetLimit(12000, StringUtil::GetUIString("FieldProp_Site"));
}
