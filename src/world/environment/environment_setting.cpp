/*
 * Reads a sky preset from a settings line and mixes two presets. Blend starts with a copy of `to`,
 * so whatever isn't mixed, such as the name, weather and wind styles, comes from `to` at any
 * weight.
 */
#include "world/environment/environment_setting.h"
#include "engine/assets/presets.h"

void EnvironmentSetting::Read(SettingsLine& line) {
    skyState = line.name;
    READ_SETTINGS(line, lightDirection, lightColor, lightIntensity, ambientSkyColor, ambientEquatorColor,
        ambientGroundColor, shadowFall, snow, fogEnable, fogMode, fogDensity, fogColor, screenEffectColor,
        lampLuminance, pointLightLuminance, glowLuminance, rainbowIntensity, yardDiffuseColor, yardSnow, weatherFX,
        windStyles)
}

EnvironmentSetting EnvironmentSetting::Blend(
    const EnvironmentSetting& from, const EnvironmentSetting& to, float weight) {
    using S = EnvironmentSetting;
    EnvironmentSetting blend = to;
    blend.lightDirection = Lerp(from.lightDirection, to.lightDirection, weight);
    blend.shadowFall = Lerp(from.shadowFall, to.shadowFall, weight);
    for (auto color : {&S::lightColor, &S::ambientSkyColor, &S::ambientEquatorColor, &S::ambientGroundColor,
             &S::fogColor, &S::screenEffectColor, &S::yardDiffuseColor})
        blend.*color = Lerp(from.*color, to.*color, weight);
    for (auto value : {&S::lightIntensity, &S::snow, &S::yardSnow, &S::lampLuminance, &S::pointLightLuminance,
             &S::glowLuminance, &S::rainbowIntensity})
        blend.*value = std::lerp(from.*value, to.*value, weight);

    // Fog that is ending stays enabled until weight 1, and fog that is beginning is enabled from
    // the start.
    blend.fogEnable = to.fogEnable || (from.fogEnable && weight < 1);
    // Missing fog counts as density 0: from 0.04 to no fog, weight 0.25 gives 0.03.
    blend.fogDensity = std::lerp(from.fogEnable ? from.fogDensity : 0, to.fogEnable ? to.fogDensity : 0, weight);
    if (!to.fogEnable) blend.fogMode = from.fogMode;
    // If only one side has fog, its colour replaces the mixed one, so the unused colour of the
    // other side doesn't tint it.
    if (from.fogEnable != to.fogEnable) blend.fogColor = from.fogEnable ? from.fogColor : to.fogColor;
    return blend;
}
