/*
 * Applies a sky preset, or a mix of two, to the atmosphere, sun, weather and wind, and passes its
 * luminance on to the objects of the town or room. All of these paths lead to UpdateEnvironment,
 * which stores the setting in currentSetting first, because TurnSun and ApplyLuminance read it
 * from there. ApplyEnvironment also starts the preset's wind, while Update reapplies the preset
 * without it when a flag asks for that. The sun is turned in every frame, since the camera may
 * have moved.
 */
#include "world/environment/environment_controller.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "engine/assets/presets.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/shader_values.h"
#include "foundation/log/log_channels.h"
#include "state/data_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/facility_manager.h"
#include "world/cached_scene_objects.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/name_plate_manager.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_yard.h"
#include "world/interiors/interior_manager.h"
#include "world/landmarks/train.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/factories/specialty_maker_manager.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/scene/ground.h"
#include "world/scene/ground_deco.h"

COMPONENT(EnvironmentController, Component)

void EnvironmentController::Awake() {
    presets = ReadPresets<EnvironmentSetting>("Sky");
    // Gives the scene a look before a state has been chosen. While currentPreset is None, this
    // setting is the one that gets reapplied.
    if (auto* day = GetEnvironmentSetting(E_SKY_STATE::Outdoor_ClearDay)) currentSetting = *day;
    // Only sets the flag. The next Update applies the preset again, and UpdateEnvironment then
    // reads the changed option.
    GameConfig::CurrentSetting->HideWeatherEffect.Changes().Subscribe(this, [this](bool) { updateNow = true; });
}

void EnvironmentController::Update() {
    if (updateNow || keepUpdate) ApplyCurrentPreset(); // doesn't restart the wind, otherwise it would never rise
    TurnSun();
}

const EnvironmentSetting* EnvironmentController::GetEnvironmentSetting(E_SKY_STATE skyState) const {
    // Presets are matched by the name of the state, and the first match wins. The result points
    // into `presets`, so it is valid only until that vector changes.
    auto found = std::ranges::find(presets, Name(skyState), &EnvironmentSetting::skyState);
    return found == presets.end() ? nullptr : &*found;
}

const EnvironmentSetting* EnvironmentController::FindPresetOrLog(E_SKY_STATE skyState) const {
    auto* preset = GetEnvironmentSetting(skyState);
    if (!preset) DCon::LogWarning("Sky preset not found: {0}", Name(skyState));
    return preset;
}

void EnvironmentController::ApplyEnvironment(E_SKY_STATE skyState) {
    currentPreset = skyState;
    ApplyEnvironment();
}

void EnvironmentController::ApplyEnvironment() {
    if (auto* setting = ApplyCurrentPreset()) UpdateWind(*setting);
}

const EnvironmentSetting* EnvironmentController::ApplyCurrentPreset() {
    // Cleared before the lookup, so that a missing preset isn't retried in each frame because of
    // this flag.
    updateNow = false;
    auto* setting = currentPreset == E_SKY_STATE::None ? &currentSetting : FindPresetOrLog(currentPreset);
    if (setting) UpdateEnvironment(*setting, /*skipWeatherFX=*/false);
    return setting;
}

void EnvironmentController::BlendEnvironment(E_SKY_STATE fromState, E_SKY_STATE toState, float weight) {
    // Set before the lookup, so the target counts as the current state even if a preset is missing
    // and nothing is blended.
    currentPreset = toState;
    auto *from = FindPresetOrLog(fromState), *to = FindPresetOrLog(toState);
    if (!from || !to) return;
    // Only the exact weight 0 starts the wind. Doing so at every step of a blend would keep
    // restarting it.
    if (weight == 0) UpdateWind(*to);
    // The weather controller gets both effects and the weight. UpdateEnvironment must then skip
    // the weather, otherwise it would apply the target's effect in full.
    if (auto weather = Get<WeatherFXController>()) weather->BlendWeather(from->weatherFX, to->weatherFX, weight);
    UpdateEnvironment(EnvironmentSetting::Blend(*from, *to, weight), /*skipWeatherFX=*/true);
}

void EnvironmentController::UpdateWind(const EnvironmentSetting& setting) {
    if (auto wind = Get<WindController>()) wind->ApplyWindStyles(setting.windStyles);
}

static void SetAtmosphere(const EnvironmentSetting& setting) {
    auto quality = GameManager->Scene->QualityController;
    Atmosphere->sky = setting.ambientSkyColor;
    Atmosphere->equator = setting.ambientEquatorColor;
    Atmosphere->ground = setting.ambientGroundColor;
    Atmosphere->shadowFall = setting.shadowFall;
    Atmosphere->snow = setting.snow;
    // Fog needs the consent of both the preset and the quality setting. Without a quality
    // controller, the preset decides alone.
    Atmosphere->fog = setting.fogEnable && (!quality || quality->currentSetting.enableFog);
    Atmosphere->fogMode = setting.fogMode;
    Atmosphere->fogDensity = setting.fogDensity;
    Atmosphere->fogColor = setting.fogColor;
    GlobalValues->SetFloat("_LampLuminance", setting.lampLuminance);
}

// The sun turns with the camera, so that whatever faces the player is lit. But it stays opposite the shadows.
void EnvironmentController::TurnSun() {
    if (!light) return;
    Vec3 angles = currentSetting.lightDirection;
    const Vec2 fall = currentSetting.shadowFall;
    const auto holder = light->object->Parent();
    // A zero shadowFall has no direction and can't be normalized. A light that isn't attached to a
    // camera keeps the preset's angles.
    if (holder && holder->Get<Camera>() && fall != Vec2{}) {
        const Vec3 right = holder->Right();
        // With fall (1, 0) and a yaw of 30, a camera whose right is +x leaves 30. Turned half
        // round, it gives -30, and after a quarter turn 0.
        angles.y *= Dot(Normalized(fall), Vec2{right.x, right.z});
    }
    light->object->SetAngles(angles);
}

void EnvironmentController::UpdateEnvironment(const EnvironmentSetting& setting, bool skipWeatherFX) {
    // `setting` may be currentSetting itself, when no state has been chosen. The copy then changes
    // nothing.
    currentSetting = setting;
    updateNow = false;
    SetAtmosphere(setting);
    if (light) {
        light->color = setting.lightColor;
        light->intensity = setting.lightIntensity;
    }
    TurnSun();
    // A hidden effect is passed on as None rather than left out, so the controller is told when
    // the option is switched on.
    if (auto weather = Get<WeatherFXController>(); weather && !skipWeatherFX)
        weather->ApplyWeather(GameConfig::CurrentSetting->HideWeatherEffect ? E_WEATHER_FX::None : setting.weatherFX);
    // The objects that receive luminance belong to the town, so elsewhere only the atmosphere,
    // light and weather change.
    if (GameManager->IsTownActive()) ApplyLuminance();
}

void EnvironmentController::ApplyLuminance() const {
    const float point = currentSetting.pointLightLuminance, glow = currentSetting.glowLuminance;
    auto& scene = *GameManager->Scene;
    // Only the side that is shown is updated. The other one keeps its old luminance until the
    // environment is applied there.
    if (DataManager::Instance().IsOutdoor()) {
        if (auto ground = scene.GetGround()) ground->ApplyLuminance(point, glow);
        if (auto deco = scene.GetGroundDeco()) deco->ApplyLuminance(currentSetting.rainbowIntensity);
        BuildingManager::Instance().ApplyLuminance(point, glow);
        RanchManager::Instance().ApplyLuminance(point, glow);
        FactoryManager::Instance().ApplyLuminance(point, glow);
        FacilityManager::Instance().ApplyLuminance(point, glow);
        FieldDecoManager::Instance().ApplyLuminance(point, glow);
        NamePlateManager::Instance().ApplyLuminance(point, glow);
        SpecialtyMakerManager::Instance().ApplyLuminance(point, glow);
    } else {
        InteriorManager::Instance().ApplyLuminance(point, glow);
        FurnitureManager::Instance().ApplyLuminance(point, glow);
        InteriorManager::Instance().ApplyYardDiffuseColor(currentSetting.yardDiffuseColor);
        if (auto yard = scene.FindInRoom<HouseYard>()) yard->SetSnow(currentSetting.yardSnow);
    }
    // Avatars and the train are updated on either side.
    AvatarManager::Instance().ApplyLuminance(point, glow);
    if (scene.Train) scene.Train->ApplyLuminance(point, glow);
}

// Resets the atmosphere, otherwise scenes without a controller would stay as dark as this one.
void EnvironmentController::OnDestroy() {
    *Atmosphere = *New<AtmosphereState>();
    // The wind is a global shader value and not part of the atmosphere, so it needs its own reset.
    GlobalValues->SetVector("_WindSpeed", {});
}
