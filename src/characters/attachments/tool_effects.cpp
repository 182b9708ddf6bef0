/*
 * Gives tools their moving parts and visual effects. The slingshot and the net copy clips from the
 * item's own ClipPlayer to those of its parts, so that one clip name can be played on all of them.
 * The spray switches a particle system on and off and sets its speed. The watering can steps
 * through a sprite sheet by shifting the texture of its material.
 */
#include "characters/attachments/tool_effects.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include <cmath>

COMPONENT(SlingShot, Component, (), (InitAnimation))
COMPONENT(Spray, Component, (), (OnReady, OnSpray, OnReturn))
COMPONENT(Net, Component, (), (InitAnimation, PlayNetEffect))
COMPONENT(Pot, Component, (), (OnSpray))

static void ShareToolClips(Ptr<SceneObject> itemObject, std::initializer_list<const char*> names) {
    // The item's own player is the source of the clips. Without one, nothing is copied and no
    // speed is set.
    auto own = itemObject->Get<ClipPlayer>();
    if (!own) return;
    for (auto& part : itemObject->GetAllInChildren<ClipPlayer>()) {
        // Names that the item has no clip for are skipped, so the list may contain more than a
        // given tool has.
        for (auto* name : names)
            if (auto state = own->State(name); state && part != own) part->AddClip(state->clip, name);
        SlingShot::setAnimSpeed(part, 1);
    }
}

void SlingShot::InitAnimation(Ptr<SceneObject> itemObject) {
    ShareToolClips(itemObject, {"idle01", "aim01", "fire01", "fire", "looping01"});
}

void SlingShot::setAnimSpeed(Ptr<ClipPlayer> animation, float speed) {
    if (animation) animation->SetSpeed(speed);
}

void Spray::Start() { particleEmitter = object->GetInChildren<ParticleSystem>(); }

// Needs the emitter that Start finds. The power of 10 applies until OnSpray is called with another
// one.
void Spray::OnReady() {
    constexpr int readyPower = 10;
    particleEmitter->emits = true;
    OnSpray(readyPower);
}

void Spray::OnSpray(int power) { particleEmitter->velocity = {0, 0, float(power)}; }

void Spray::OnReturn() {
    if (particleEmitter) particleEmitter->emits = false;
}

void Net::InitAnimation(Ptr<SceneObject> itemObject) {
    ShareToolClips(itemObject, {"aim01", "looping01", "idle01", "walk01", "run01", "fire01", "nice01", "storage01"});
}

void Net::PlayNetEffect() {
    Destroy(effect0);
    effect0 = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_butterflynetEffect0", nullptr);
    // The effect takes the net's pose once. Nothing here moves it afterwards, so it doesn't follow
    // the swing.
    effect0->SetWorldPosition(object->WorldPosition());
    effect0->SetWorldRotation(object->WorldRotation());
}

void Pot::Start() {
    // Update never uses this offset: its cells have a y of 1, 0.75 or 0.5.
    constexpr Vec2 Blank{0, 0.125f};
    ShowSheetCell(Blank);
}

void Pot::OnSpray() {
    enable = true;
    elapsedTime = 0;
}

void Pot::Update() {
    constexpr int FramesPerSecond = 8, Columns = 8, Rows = 4, LastFrame = 20;
    if (!enable) return;
    elapsedTime += Time::delta;
    // Rounds to the nearest frame, so the first cell shows for only half as long as the others.
    // After 1.25 seconds, frame 10 is column 2 of row 1, which gives the offset (0.25, 0.75).
    int frame = int(std::nearbyint(elapsedTime * FramesPerSecond));
    // Frame 21 is reached after about 2.56 seconds. It isn't drawn, so the cell of frame 20 stays
    // on the material.
    enable = frame <= LastFrame;
    if (enable) ShowSheetCell({float(frame % Columns) / Columns, 1 - float(frame / Columns) / Rows});
}

void Pot::ShowSheetCell(Vec2 offset) {
    for (auto& material : spray->Get<MeshRenderer>()->OwnMaterials())
        material->SetTextureOffset(Material::MainTexture, offset);
}
