#include "characters/attachments/tool_effects.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include <cmath>

COMPONENT(SharedClips, Component)
COMPONENT(Spray, Component, (), (OnReady, OnSpray, OnReturn))
COMPONENT(Net, Component, (), (PlayNetEffect))
COMPONENT(Pot, Component, (), (OnSpray))

void SharedClips::Awake() {
    auto own = Get<ClipPlayer>();
    for (auto& part : object->GetAllInChildren<ClipPlayer>())
        if (part != own)
            for (auto& state : own->States()) part->AddClip(state->clip, state->name);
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

void Net::PlayNetEffect() {
    Destroy(effect0);
    effect0 = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_butterflynetEffect0", nullptr);
    effect0->SetWorldPosition(object->WorldPosition());
    effect0->SetWorldRotation(object->WorldRotation());
}

void Pot::Start() {
    constexpr Vec2 Blank{0, 0.125f};
    ShowCellAt(Blank);
}

void Pot::OnSpray() {
    enable = true;
    elapsedTime = 0;
}

void Pot::Update() {
    constexpr int FramesPerSecond = 8, Columns = 8, Rows = 4, LastFrame = 20;
    if (!enable) return;
    elapsedTime += Time::delta;
    int frame = int(std::nearbyint(elapsedTime * FramesPerSecond));
    enable = frame <= LastFrame;
    if (enable) ShowCellAt({float(frame % Columns) / Columns, 1 - float(frame / Columns) / Rows});
}

void Pot::ShowCellAt(Vec2 offset) {
    for (auto& material : spray->Get<MeshRenderer>()->OwnMaterials())
        material->SetTextureOffset(Material::MainTexture, offset);
}
