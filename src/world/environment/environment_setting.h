#pragma once
#include "engine/render/atmosphere.h"
#include "world/environment/weather_fx_controller.h"
#include "world/environment/wind_controller.h"

// For each place, the four weathers, each by day and by night: SkyManager counts on this order.
NAMED_ENUM(E_SKY_STATE, None, Indoor_ClearDay, Indoor_ClearNight, Indoor_RainyDay, Indoor_RainyNight, Indoor_SnowyDay,
    Indoor_SnowyNight, Indoor_SakuraDay, Indoor_SakuraNight, Outdoor_ClearDay, Outdoor_ClearNight, Outdoor_RainyDay,
    Outdoor_RainyNight, Outdoor_SnowyDay, Outdoor_SnowyNight, Outdoor_SakuraDay, Outdoor_SakuraNight,
    WizardHouse_ClearDay, WizardHouse_ClearNight, WizardHouse_RainyDay, WizardHouse_RainyNight, WizardHouse_SnowyDay,
    WizardHouse_SnowyNight, WizardHouse_SakuraDay, WizardHouse_SakuraNight, CameraBooth = 40, SceneAvatar = 50, Max)

// The look of the world in one sky state, of assets/presets/Sky.txt.
struct EnvironmentSetting {
    std::string skyState;
    Vec3 lightDirection; // the sun's angles, as seen from a camera to whose right shadows fall
    Color lightColor;
    float lightIntensity = 0;
    Color ambientSkyColor, ambientEquatorColor, ambientGroundColor;
    Vec2 shadowFall; // as the atmosphere's; so is the next
    float snow = 0;
    bool fogEnable = false;
    FogMode fogMode = FogMode::ExponentialSquared;
    float fogDensity = 0;
    Color fogColor;                      // also that of the sky
    Color screenEffectColor{1, 1, 1, 0}; // lies over the whole picture
    float lampLuminance = 0, pointLightLuminance = 0, glowLuminance = 0;
    float rainbowIntensity = 0;
    Color yardDiffuseColor; // of what is seen through a house's windows
    float yardSnow = 0;     // that lies there
    E_WEATHER_FX weatherFX = E_WEATHER_FX::None;
    std::vector<WindStyle> windStyles;

    void Read(SettingsLine& line);
    // Weight 0 is `from`, 1 is `to`. Fog that only one of them has thins out in its own colour; weather and wind are those
    // of `to`.
    static EnvironmentSetting Blend(const EnvironmentSetting& from, const EnvironmentSetting& to, float weight);
};
