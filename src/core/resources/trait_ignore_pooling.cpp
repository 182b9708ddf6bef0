/*
 * Defines the component type whose presence makes SceneObjectPool::Free destroy an object.
 */
#include "core/resources/trait_ignore_pooling.h"
#include "engine/object/component_type.h"

COMPONENT(TraitIgnorePooling, Component)
