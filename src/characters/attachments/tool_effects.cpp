#include "characters/attachments/tool_effects.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/particle_system.h"

COMPONENT(SlingShot, Component, (), (InitAnimation))
COMPONENT(Spray, Component, (), (OnReady, OnSpray, OnReturn))

void SlingShot::InitAnimation(Ptr<SceneObject> itemObject) {
    auto own = itemObject->Get<ClipPlayer>();
    if (!own) return;
    for (auto& part : itemObject->GetAllInChildren<ClipPlayer>()) {
        for (auto* name : {"idle01", "aim01", "fire01", "fire", "looping01"})
            if (auto state = own->State(name); state && part != own) part->AddClip(state->clip, name);
        setAnimSpeed(part, 1);
    }
}

void SlingShot::setAnimSpeed(Ptr<ClipPlayer> animation, float speed) {
    if (animation)
        for (auto& state : animation->States()) state->speed = speed;
}

void Spray::Start() { particleEmitter = object->GetInChildren<ParticleSystem>(); }

void Spray::OnReady() {
    constexpr int readyPower = 10;
    particleEmitter->emits = true;
    OnSpray(readyPower);
}

void Spray::OnSpray(int power) { particleEmitter->velocity = {0, 0, float(power)}; }

void Spray::OnReturn() {
    if (particleEmitter) particleEmitter->emits = false;
}
