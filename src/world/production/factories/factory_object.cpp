/*
 * Animates a factory's model to show whether it is working. PlayProcessAnim stores the wanted
 * state in animActive. SyncProcessAnim plays clips until isProducing matches it, and
 * PlayDetailParticle repeats the effects along with "produce". Both routines read animActive again
 * after each wait, so a change of state needs no second copy of them.
 */
#include "world/production/factories/factory_object.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "world/objects/go_helper.h"
#include "world/production/factories/factory_controller.h"
#include "world/traits/model_traits.h"

COMPONENT(FactoryObject, ConstructedObject)

void FactoryObject::OnModelLoaded() {
    ConstructedObject::OnModelLoaded();
    skeleton = Model()->Find("DRT/SKEL");
    processAnim = skeleton ? skeleton->Get<ClipPlayer>() : nullptr;
    // For a model named "mill" these are "FX_mill_particle" and "FX_mill_particle_1". Either can
    // be missing.
    for (auto ending : {"_particle", "_particle_1"})
        if (auto particles = GOHelper::FindChild(Model(), "FX_" + GetModelName() + ending))
            detailParticles.push_back(particles);
    if (skeleton) FindBelts();
    PlayAnim(animType::idle01);
    // Comes last, because it leads to PlayProcessAnim, which uses the parts found above.
    As<FactoryController>(Controller())->ResetProductState();
}

void FactoryObject::OnFreeResource() {
    ConstructedObject::OnFreeResource();
    if (processAnim) processAnim->ReturnToRestPose();
}

void FactoryObject::OnEnable() {
    ConstructedObject::OnEnable();
    isProducing = false; // disabling has stopped its clips and routines
    PlayAnim(animType::idle01);
    // If the factory was working, this plays "start" again and then "produce", because isProducing
    // was reset above.
    PlayProcessAnim(animActive);
}

bool FactoryObject::IsPlaying(animType type) const { return processAnim && processAnim->IsPlaying(Name(type)); }

float FactoryObject::PlayAnim(animType type) {
    if (!processAnim) return 0;
    if (auto parts = Model()->Get<TraitFactoryParts>()) parts->SetActive(type != animType::idle01);
    auto clip = processAnim->State(Name(type));
    // A missing clip leaves the current one playing. The length 0 gives SyncProcessAnim no clip to
    // wait for.
    if (!clip) return 0;
    processAnim->Stop();
    processAnim->Play(clip->name);
    return clip->Length();
}

void FactoryObject::PlayProcessAnim(bool active) {
    // A call that ends here isn't stored in animActive, so it has to be repeated once the factory
    // can animate again.
    if (!IsLoaded() || offAnim || !object->Active()) return;
    animActive = active;
    if (!skeleton) return;
    if (processAnim) StartUnlessRunning(changingState, SyncProcessAnim());
    if (auto particle = skeleton->Find("particle")) particle->SetActive(active);
    if (!active) SetDetailParticlesActive(false);
    if (active && processAnim && !detailParticles.empty()) StartUnlessRunning(repeatingDetails, PlayDetailParticle());
    SetBeltsMoving(active);
    // The main player stays enabled, because it still has to play "end" and "idle01".
    for (auto& part : skeleton->GetAllInChildren<ClipPlayer>())
        if (part != processAnim) part->SetEnabled(active);
}

// Plays clips until they match animActive. A "start" or "end" clip is played completely before the opposite one begins.
Routine FactoryObject::SyncProcessAnim() {
    using enum animType;
    // If work stops during "start", isProducing is true and animActive is false when the clip
    // ends. The loop then runs once more and plays "end", then "idle01".
    while (isProducing != animActive) {
        isProducing = animActive;
        if (processAnim->State(Name(lemur02))) {
            PlayAnim(isProducing ? lemur02 : idle01);
        } else {
            YIELD(WaitForSeconds(PlayAnim(isProducing ? start : end)));
            PlayAnim(isProducing ? produce : idle01);
        }
    }
}

Routine FactoryObject::PlayDetailParticle() {
    auto round = processAnim->State(Name(animType::produce));
    while (round && animActive) {
        SetDetailParticlesActive(IsPlaying(animType::produce));
        // While "start" is still playing the wait is 0, and the loop checks again.
        YIELD(WaitForSeconds(IsPlaying(animType::produce) ? round->Length() : 0));
        SetDetailParticlesActive(false);
    }
}

void FactoryObject::SetDetailParticlesActive(bool shown) {
    for (auto& particles : detailParticles) particles->SetActive(shown);
}

void FactoryObject::FindBelts() {
    auto isBelt = [](auto& material) { return material->ShaderName().starts_with("Custom/Prop - UVAnim"); };
    for (auto& renderer : skeleton->GetAllInChildren<MeshRenderer>()) {
        if (std::ranges::none_of(renderer->materials, isBelt)) continue; // other renderers keep sharing their materials
        // Own materials let SetBeltsMoving change the speed for this factory alone.
        for (auto& material : renderer->OwnMaterials())
            if (isBelt(material)) belts.push_back(material);
    }
}

void FactoryObject::SetBeltsMoving(bool active) {
    using enum TraitPropUVAnim::Direction;
    Vec2 speed;
    if (auto motion = active ? Model()->Get<TraitPropUVAnim>() : nullptr) {
        // With direction X, xSpeed 2 and ySpeed 3, only speed.x is set, to 2. The other axis keeps
        // its default, as both do when the factory is idle.
        if (motion->uvDirection == X || motion->uvDirection == XY) speed.x = motion->xSpeed;
        if (motion->uvDirection == Y || motion->uvDirection == XY) speed.y = motion->ySpeed;
    }
    for (auto& belt : belts) {
        belt->SetFloat("_SpeedX", speed.x);
        belt->SetFloat("_SpeedY", speed.y);
    }
}
