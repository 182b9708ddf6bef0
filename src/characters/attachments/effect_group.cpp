/*
 * Gives a character's effects one common parent, found by its name.
 */
#include "characters/attachments/effect_group.h"

Ptr<SceneObject> EffectGroupOf(Ptr<SceneObject> character) {
    const std::string name = "_FX";
    auto group = character->Find(name);
    return group ? group : SceneObject::Create(name, character);
}
