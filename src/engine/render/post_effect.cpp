/*
 * Names the glow's three settings in the component's declaration, and draws nothing.
 */
#include "engine/render/post_effect.h"
#include "engine/object/component_type.h"

COMPONENT(PostEffect, Component, (useGlowEffect, glowTint, glowIntensity))
