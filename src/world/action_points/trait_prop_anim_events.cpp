/*
 * Fires the events of a prop's animation clips and carries them out. PrepareEvent stores on the
 * clip an index into animEvents; OnAnimEvent gets it back, and Trigger tests the condition and
 * sends the action's name with the target id to the object. The receiver method of that name then
 * handles its entries with this id, so one event can drive several targets. Undo takes back the
 * changes through the receivers' common base class.
 */
#include "world/action_points/trait_prop_anim_events.h"
#include "characters/dialogs/variables/place_variables.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/particle_system.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/traits/prop_conditions.h"
#include <algorithm>

using MaterialTarget = TraitPropAnimEventActionMaterialProperty::Target;
using MaterialPropertyType = TraitPropAnimEventActionMaterialProperty::PropertyTypes;

// The type must be read before the value, because it decides which member the rest of the text
// fills. For example, `glow,Lamp,_Power,Float,0.5` sets floatValue to 0.5 and leaves the other
// values at their defaults.
void ReadField(MaterialTarget& v, std::string_view s, Loader& l) {
    v.id = Loader::Next(s);
    ReadField(v.target, Loader::Next(s), l);
    v.propertyName = Loader::Next(s);
    ReadField(v.propertyType, Loader::Next(s), l);
    switch (v.propertyType) {
    case MaterialPropertyType::Bool:
    case MaterialPropertyType::ShaderKeyword: return ReadField(v.boolValue, s, l);
    case MaterialPropertyType::Float: return ReadField(v.floatValue, s, l);
    // A texture offset shares the vector member, but SetProperty uses only its x and y.
    case MaterialPropertyType::Vector:
    case MaterialPropertyType::TextureOffset: return ReadField(v.vectorValue, s, l);
    case MaterialPropertyType::Color: return ReadField(v.colorValue, s, l);
    }
}

FIELDS(TraitPropAnimEvents::PropAnimEvent, clipName, action, targetID, time, triggerIf)
FIELDS(TraitPropAnimEventActionAnimation::Target, id, target, clipName)
FIELDS(TraitPropAnimEventActionSceneObject::Target, id, target)
FIELDS(TraitPropAnimEventActionParticle::Particle, id, target)
FIELDS(TraitPropAnimEventActionMessage::Target, id, target, message, value)

COMPONENT(TraitPropAnimEvents, Component, (animEvents), (OnAnimEvent))
COMPONENT(TraitPropAnimEventAction, Component)
COMPONENT(TraitPropAnimEventActionAnimation, TraitPropAnimEventAction, (animations), (AnimationPlay, AnimationStop))
COMPONENT(
    TraitPropAnimEventActionSceneObject, TraitPropAnimEventAction, (sceneObjects), (SceneObjectOn, SceneObjectOff))
COMPONENT(TraitPropAnimEventActionParticle, TraitPropAnimEventAction, (particles), (ParticleOn, ParticleOff))
COMPONENT(
    TraitPropAnimEventActionMaterialProperty, TraitPropAnimEventAction, (materialProperties), (MaterialPropertySet))
COMPONENT(TraitPropAnimEventActionMessage, Component, (messages), (MessageSend))

// ---- events

void TraitPropAnimEvents::PrepareEvent(Ref<AnimationClip> clip) {
    // Without this check, preparing a clip twice would trigger each of its events twice.
    if (!clip->events.empty()) return;
    // The clip keeps the index, not the event, so animEvents must not be reordered or shortened
    // after this.
    for (size_t i = 0; i < animEvents.size(); ++i)
        if (animEvents[i].clipName == clip->name) clip->events.push_back({animEvents[i].time, "OnAnimEvent", int(i)});
}

// Goes through the events in list order and ignores their times, but their conditions still apply.
void TraitPropAnimEvents::SimulateEvent(const std::string& clipName) {
    for (auto& event : animEvents)
        if (event.clipName == clipName) Trigger(event);
}

// `at` throws for an index outside the list. A negative index turns into a huge one and throws
// too.
void TraitPropAnimEvents::OnAnimEvent(int index) { Trigger(animEvents.at(size_t(index))); }

void TraitPropAnimEvents::Trigger(const PropAnimEvent& event) const {
    // An event without a condition always fires, and saves the search for the action point.
    if (!event.triggerIf.empty()) {
        auto places = object->GetInParents<TraitPropActionPoint>();
        // The variable exists only as long as `prop`, so the condition must be tested within this
        // block.
        PropConditions::ScopedVariable prop("Prop", places ? New<PropVariable>(places) : nullptr);
        if (!PropConditions::Holds(event.triggerIf)) return;
    }
    // The enumerator's name is the message, so it must match the name of a receiver method
    // registered above. Renaming one means renaming the other.
    object->SendRequired(Name(event.action), event.targetID);
}

// TraitPropAnimEventActionMessage doesn't derive from TraitPropAnimEventAction, so this search
// passes it over.
void TraitPropAnimEvents::Undo() {
    for (auto& receiver : object->GetAll<TraitPropAnimEventAction>()) receiver->Undo();
}

// ---- receivers

void TraitPropAnimEventActionAnimation::AnimationPlay(std::string id) {
    for (auto& entry : animations)
        if (entry.id == id) entry.target->Play(entry.clipName);
}

void TraitPropAnimEventActionAnimation::AnimationStop(std::string id) {
    for (auto& entry : animations)
        if (entry.id == id) entry.clipName.empty() ? entry.target->Stop() : entry.target->Stop(entry.clipName);
}

// Covers all targets, including those that no event has played.
void TraitPropAnimEventActionAnimation::Undo() {
    for (auto& entry : animations) entry.target->ReturnToRestPose();
}

void TraitPropAnimEventActionSceneObject::Switch(const std::string& id, bool on) {
    // The first switch records all targets, not just those with this id, so that wereOn and
    // sceneObjects share their indexes. Later switches keep the record: a target that was off,
    // then switched on, off and on, is still recorded as off.
    if (wereOn.empty())
        for (auto& entry : sceneObjects) wereOn.push_back(entry.target->ActiveSelf());
    for (auto& entry : sceneObjects)
        if (entry.id == id) entry.target->SetActive(on);
}

// Does nothing before the first switch. The record is kept, so each later Undo returns to the same
// state. sceneObjects must keep its order for this.
void TraitPropAnimEventActionSceneObject::Undo() {
    for (size_t i = 0; i < wereOn.size(); ++i) sceneObjects[i].target->SetActive(wereOn[i]);
}

void TraitPropAnimEventActionParticle::ParticleOn(std::string id) {
    for (auto& entry : particles)
        if (entry.id == id) entry.target->Play();
}

void TraitPropAnimEventActionParticle::ParticleOff(std::string id) {
    for (auto& entry : particles)
        if (entry.id == id) entry.target->Stop();
}

// No earlier state is recorded; undoing means that all the systems stop.
void TraitPropAnimEventActionParticle::Undo() {
    for (auto& entry : particles) entry.target->Stop();
}

static void SetProperty(Material& material, const MaterialTarget& entry) {
    auto& name = entry.propertyName;
    switch (entry.propertyType) {
    // A bool reaches the shader as the number 1 or 0.
    case MaterialPropertyType::Bool: return material.SetFloat(name, entry.boolValue ? 1 : 0);
    case MaterialPropertyType::Float: return material.SetFloat(name, entry.floatValue);
    case MaterialPropertyType::Vector: return material.SetVector(name, entry.vectorValue);
    case MaterialPropertyType::Color: return material.SetColor(name, entry.colorValue);
    case MaterialPropertyType::TextureOffset:
        return material.SetTextureOffset(name, {entry.vectorValue.x, entry.vectorValue.y});
    case MaterialPropertyType::ShaderKeyword: return material.SetKeyword(name, entry.boolValue);
    }
}

void TraitPropAnimEventActionMaterialProperty::MaterialPropertySet(std::string id) {
    for (auto& entry : materialProperties) {
        if (entry.id != id) continue;
        for (auto& material : entry.target->OwnMaterials()) {
            // Copies a material only once, and before SetProperty touches it. If a value goes from
            // 0 to 1 and then to 2, the copy still has 0; a second copy would make Undo return to
            // 1.
            if (!std::ranges::count(changed, material, [](auto& known) { return known.first; }))
                changed.emplace_back(material, New<Material>(*material));
            SetProperty(*material, entry);
        }
    }
}

void TraitPropAnimEventActionMaterialProperty::Undo() {
    // The list is emptied first, so a second Undo in a row does nothing, and the next change makes
    // a new copy.
    for (auto& [material, before] : std::exchange(changed, {})) material->CopyValues(*before);
}

// Nothing is recorded here, so what a message has caused stays after an Undo.
void TraitPropAnimEventActionMessage::MessageSend(std::string id) {
    for (auto& entry : messages)
        if (entry.id == id) entry.target->Send(entry.message, entry.value.empty() ? Arg() : Arg(entry.value));
}
