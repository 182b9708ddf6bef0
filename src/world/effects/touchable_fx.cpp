#include "world/effects/touchable_fx.h"
#include "engine/object/component_type.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(PictureOfThing, Component)

void PictureOfThing::OnClick() { UIManager::Instance().SelectTarget(thing); }
