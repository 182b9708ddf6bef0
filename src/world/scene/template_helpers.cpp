/*
 * Each component does one task with values set in the template. Two act once at Start, the sky
 * follows its object being switched on and off, and the sound waits for a message.
 */
#include "world/scene/template_helpers.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/library.h"
#include "engine/render/renderer.h"
#include "foundation/log/log_channels.h"
#include "world/environment/sky_manager.h"

COMPONENT(SelfDestroy, Component, (lifetime), (DestroyMe))
COMPONENT(OtherSky, Component, (sky, blendSeconds))
COMPONENT(SetTextureToMaterial, Component, (textureName))
COMPONENT(PropSound, Component, (volume), (PlaySound))

void SelfDestroy::Start() {
    After(lifetime, [SELF] { DestroyMe(); });
}

void OtherSky::OnEnable() {
    Component::OnEnable();
    SkyManager::Instance().SetEventSky(sky, blendSeconds);
    auto arrival = WorldEventManager::Instance().OnTownConfiguredAsObservable();
    // Destroying the object also ends the event sky, through OnDisable.
    arrival.Subscribe(WhileOn(), [this](Unit) { Destroy(object); });
}

void OtherSky::OnDisable() {
    Component::OnDisable();
    // The way back takes the sky manager's own time, not blendSeconds.
    SkyManager::Instance().SetEventSky(E_SKY_STATE::None, SkyManager::VARIATION_TIME);
}

void SetTextureToMaterial::Start() {
    auto renderer = Get<Renderer>();
    if (!renderer) return;
    auto texture = Library::Texture(textureName);
    // The material keeps the texture it had.
    if (!texture) return DCon::LogWarning("Cannot load texture. {0}", textureName);
    // A change to the shared material shows on every object that uses it, while a renderer's own
    // material affects that renderer alone.
    bool shared = GameConfig::CurrentSetting->TextureToSharedMaterial;
    (shared ? renderer->Materials().at(0) : renderer->OwnMaterial())->SetTexture(Material::MainTexture, texture);
}

void PropSound::PlaySound(std::string name) {
    SoundManager::Instance().PlayOnTarget(-1, name, volume, /*loop=*/false, object);
}
