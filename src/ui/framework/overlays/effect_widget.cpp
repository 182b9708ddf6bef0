/*
 * Polls the animation in every Update and hides once it has stopped.
 */
#include "ui/framework/overlays/effect_widget.h"
#include "engine/object/component_type.h"

COMPONENT(EffectWidget, WidgetBase)

void EffectWidget::Update() {
    WidgetBase::Update();
    if (!anim->IsPlaying()) Hide();
}
