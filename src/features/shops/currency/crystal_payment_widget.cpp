#include "features/shops/currency/crystal_payment_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CrystalPaymentWidget, PopupBaseType1)
