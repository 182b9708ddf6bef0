#include "features/shops/currency/crystal_use_confirm_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CrystalUseConfirmWidget, Component)
