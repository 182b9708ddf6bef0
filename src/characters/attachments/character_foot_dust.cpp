/*
 * Creates one particle effect for each supported ground material when the component awakes, and
 * afterwards only switches their emission on and off. Step remembers the last material, so it can
 * be called repeatedly while the ground stays the same.
 */
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/effect_group.h"
#include "core/quality/quality_controller.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/render/particle_system.h"

COMPONENT(CharacterFootDust, Component)

void CharacterFootDust::Awake() {
    using enum GridAttributes;
    for (auto [material, name] : {std::pair(MatGround, "FX_CharacterWalk0"), std::pair(MatGrass, "FX_CharacterWalk1"),
             std::pair(MatSand, "FX_CharacterWalk2")}) {
        auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, name, EffectGroupOf(object));
        emitters[material] = effect->GetInChildren<ParticleSystem>();
        ApplyFootDust(material, false);
    }
}

void CharacterFootDust::Step(GridAttributes dustType) {
    if (dustType == lastDustType) return;
    ApplyFootDust(std::exchange(lastDustType, dustType), false);
    ApplyFootDust(dustType, true);
}

void CharacterFootDust::ApplyFootDust(GridAttributes dustType, bool enable) {
    // A material without an emitter is skipped. The quality setting is read only here, so a
    // changed setting shows at the next change of material.
    if (auto emitter = At(emitters, dustType)) emitter->emits = enable && CurrentQuality().enableCharacterWalkEffect;
}
