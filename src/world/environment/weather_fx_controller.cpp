/*
 * Maps a weather to one of five particle effects and sets how strongly each of them emits.
 * FindEffectsIn must run first to fill `effects`; ApplyWeather and BlendWeather then go through
 * all five, so that effects which don't belong to the weather are set to 0.
 */
#include "world/environment/weather_fx_controller.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "engine/object/component_type.h"
#include "engine/render/particle_system.h"
#include "world/cached_scene_objects.h"

COMPONENT(WeatherFXController, Component)

static bool WeatherEffectsAreWanted() {
    auto quality = GameManager->Scene->QualityController;
    return (!quality || quality->currentSetting.enableWeatherEffect) && !GameConfig::CurrentSetting->HideWeatherEffect;
}

// Relies on the enum's order and tests from the end backwards. ClearMorning and None have no
// effect.
WeatherFXController::Effect WeatherFXController::EffectOf(E_WEATHER_FX fx) {
    using enum E_WEATHER_FX;
    if (fx >= SakuraMorning) return Sakura;
    if (fx >= SnowyMorning) return Snow;
    if (fx >= RainyMorning) return Rain;
    return fx == ClearDay ? Day : fx == ClearNight ? Night : NoEffect;
}

void WeatherFXController::FindEffectsIn(Ptr<SceneObject> fxParent) {
    // The names must stay in the order of the Effect enum, which indexes the array. An effect that
    // isn't found stays null and is skipped later.
    constexpr const char* names[] = {
        "FX_EnvironDay", "FX_EnvironNight", "FX_EnvironRain", "FX_EnvironSnow", "FX_EnvironSakura"};
    for (size_t i = 0; i < effects.size(); ++i) {
        auto child = fxParent->Find(names[i]);
        effects[i] = child ? child->GetInChildren<ParticleSystem>() : nullptr;
    }
    ApplyWeather(E_WEATHER_FX::None);
}

void WeatherFXController::SetEmission(Effect effect, float strength) {
    if (effect == NoEffect || !effects[effect]) return;
    ParticleSystem& particles = *effects[effect];
    particles.emits = strength > 0 && WeatherEffectsAreWanted();
    // Rain is thinned by its particle limit, the others by their rate. At strength 0.5, rain may
    // have 500 particles, while snow emits 17.5 to 25 per second.
    if (effect == Rain) {
        particles.maxParticles = int(MaxPSParticles * strength);
    } else {
        particles.minEmission = MinEmitterEmission * strength;
        particles.maxEmission = MaxEmitterEmission * strength;
    }
}

void WeatherFXController::ApplyWeather(E_WEATHER_FX fx) {
    if (fx == E_WEATHER_FX::None) ClearFX();
    for (Effect effect : {Day, Night, Rain, Snow, Sakura}) SetEmission(effect, effect == EffectOf(fx) ? 1 : 0);
}

void WeatherFXController::BlendWeather(E_WEATHER_FX from, E_WEATHER_FX to, float weight) {
    weight = std::clamp(weight, 0.f, 1.f);
    for (Effect effect : {Day, Night, Rain, Snow, Sakura}) {
        // The two parts add up if both weathers share an effect: from RainyDay to RainyNight at
        // weight 0.3, rain gets 0.7 + 0.3 = 1 and doesn't dip.
        float before = effect == EffectOf(from) ? 1 - weight : 0, after = effect == EffectOf(to) ? weight : 0;
        SetEmission(effect, before + after);
    }
}

void WeatherFXController::ClearFX() {
    for (auto& particles : effects)
        if (particles) particles->Clear();
}
