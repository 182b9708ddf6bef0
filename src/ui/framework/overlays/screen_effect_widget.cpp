/*
 * Copies the environment's current effect colour to the layer.
 */
#include "ui/framework/overlays/screen_effect_widget.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "world/cached_scene_objects.h"
#include "world/environment/environment_controller.h"

COMPONENT(ScreenEffectWidget, WidgetBase)

void ScreenEffectWidget::Update() {
    WidgetBase::Update();
    auto environment = GameManager->Scene->EnvironmentController;
    // The layer's own colour serves as the record of what was last applied, so nothing is written
    // until the setting changes.
    if (!environment || environment->CurrentSetting().screenEffectColor == layer->color) return;
    layer->color = environment->CurrentSetting().screenEffectColor;
    // A fully transparent tint is disabled instead of being drawn.
    layer->SetEnabled(layer->color.a != 0);
}
