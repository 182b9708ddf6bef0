// Triggers an action, such as starting particles, at certain times in a prop's animation clips. An event sends its
// action, with the id of its target, to the receivers, such as TraitPropAnimEventActionParticle. All of these
// components must be on the ClipPlayer's object:
//   @TraitPropAnimEvents animEvents=[ring,ParticleOn,sparks,0.5],[ring,ParticleOff,sparks,1,$Prop.IsEmpty(0)]
//   @TraitPropAnimEventActionParticle particles=[sparks,DRT/Sparks]
// The events are added to the clips themselves, so props with different events can't share a set of clips.
#pragma once
#include "engine/math/vec4.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"

class AnimationClip;
class ClipPlayer;
class Material;
class ParticleSystem;
class Renderer;

class TraitPropAnimEvents final : public Component {
public:
    NESTED_ENUM(EventAction, None, SceneObjectOn, SceneObjectOff, ParticleOn, ParticleOff, AnimationPlay, AnimationStop,
        MaterialPropertySet = 10, MessageSend)
    struct PropAnimEvent {
        std::string clipName;
        EventAction action = EventAction::None;
        std::string targetID;
        float time = 0;        // seconds into the clip
        std::string triggerIf; // a condition; $Prop is the prop's action point
    };
    std::vector<PropAnimEvent> animEvents;

    // Adds the events to the clip. Call this before the clip is played. Does nothing if the clip already has events.
    void PrepareEvent(Ref<AnimationClip> clip);
    void SimulateEvent(const std::string& clipName); // immediately triggers all events of the clip
    void OnAnimEvent(int index);
    void Undo(); // undoes all events except MessageSend

private:
    void Trigger(const PropAnimEvent& event) const;
};

// Base of the event receivers whose changes can be undone.
class TraitPropAnimEventAction : public Component {
public:
    virtual void Undo() = 0;
};

class TraitPropAnimEventActionAnimation final : public TraitPropAnimEventAction {
public:
    struct Target {
        std::string id;
        Ptr<ClipPlayer> target;
        std::string clipName; // empty: AnimationPlay plays the default clip, AnimationStop stops all clips
    };
    std::vector<Target> animations;

    void AnimationPlay(std::string id);
    void AnimationStop(std::string id);
    void Undo() override;
};

class TraitPropAnimEventActionSceneObject final : public TraitPropAnimEventAction {
public:
    struct Target {
        std::string id;
        Ptr<SceneObject> target;
    };
    std::vector<Target> sceneObjects;

    void SceneObjectOn(std::string id) { Switch(id, true); }
    void SceneObjectOff(std::string id) { Switch(id, false); }
    void Undo() override;

private:
    void Switch(const std::string& id, bool on);
    std::vector<bool> wereOn; // whether each target was on before the first change; empty until then
};

class TraitPropAnimEventActionParticle final : public TraitPropAnimEventAction {
public:
    struct Particle {
        std::string id;
        Ptr<ParticleSystem> target;
    };
    std::vector<Particle> particles;

    void ParticleOn(std::string id);
    void ParticleOff(std::string id);
    void Undo() override;
};

class TraitPropAnimEventActionMaterialProperty final : public TraitPropAnimEventAction {
public:
    NESTED_ENUM(PropertyTypes, Bool, Float, Vector, Color, TextureOffset = 9, ShaderKeyword)
    struct Target { // in templates: [id,renderer,propertyName,propertyType,value]
        std::string id;
        Ptr<Renderer> target;
        std::string propertyName;
        PropertyTypes propertyType = PropertyTypes::Bool;
        bool boolValue = false;
        float floatValue = 0;
        Vec4 vectorValue;
        ::Color colorValue;
    };
    std::vector<Target> materialProperties;

    void MaterialPropertySet(std::string id);
    void Undo() override;

private:
    // Each changed material, with a copy made before its first change.
    std::vector<std::pair<Ref<Material>, Ref<Material>>> changed;
};
struct Loader;
void ReadField(TraitPropAnimEventActionMaterialProperty::Target& v, std::string_view s, Loader& l);

class TraitPropAnimEventActionMessage final : public Component {
public:
    struct Target {
        std::string id;
        Ptr<SceneObject> target;
        std::string message, value; // if `value` is empty, the message has no argument
    };
    std::vector<Target> messages;

    void MessageSend(std::string id);
};
