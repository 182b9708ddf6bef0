/*
 * Finds the button's texture at the start, unless a target has already been set.
 */
#include "ui/framework/buttons/t_texture_button.h"
#include "engine/object/component_type.h"

COMPONENT(TTextureButton, Component, (target, normalSprite, hoverSprite, pressedSprite))

void TTextureButton::Start() {
    Component::Start();
    if (!target) target = object->GetInChildren<TextureView>();
}
