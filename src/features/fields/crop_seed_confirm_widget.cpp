#include "features/fields/crop_seed_confirm_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CropSeedConfirmWidget, PopupBaseType1)
