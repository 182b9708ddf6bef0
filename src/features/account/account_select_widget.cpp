#include "features/account/account_select_widget.h"
#include "engine/object/component_type.h"

COMPONENT(AccountSelectWidget, PopupBaseType1)
