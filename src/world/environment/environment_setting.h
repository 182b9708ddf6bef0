#pragma once
#include "engine/render/atmosphere.h"
#include "world/environment/weather_fx_controller.h"
#include "world/environment/wind_controller.h"

// Each place has four kinds of weather, each by day and by night. SkyManager relies on this order.
NAMED_ENUM(E_SKY_STATE, None, Indoor_ClearDay, Indoor_ClearNight, Indoor_RainyDay, Indoor_RainyNight, Indoor_SnowyDay,
    Indoor_SnowyNight, Indoor_SakuraDay, Indoor_SakuraNight, Outdoor_ClearDay, Outdoor_ClearNight, Outdoor_RainyDay,
    Outdoor_RainyNight, Outdoor_SnowyDay, Outdoor_SnowyNight, Outdoor_SakuraDay, Outdoor_SakuraNight,
    WizardHouse_ClearDay, WizardHouse_ClearNight, WizardHouse_RainyDay, WizardHouse_RainyNight, WizardHouse_SnowyDay,
    WizardHouse_SnowyNight, WizardHouse_SakuraDay, WizardHouse_SakuraNight, CameraBooth = 40, SceneAvatar = 50, Max)

// The look of the world in one sky state, from assets/presets/Sky.txt.
struct EnvironmentSetting {
    std::string skyState;
    Vec3 lightDirection; // the sun's angles when shadows fall to the camera's right
    Color lightColor;
    float lightIntensity = 0;
    Color ambientSkyColor, ambientEquatorColor, ambientGroundColor;
    Vec2 shadowFall; // this and `snow` are explained in AtmosphereState
    float snow = 0;
    bool fogEnable = false;
    FogMode fogMode = FogMode::ExponentialSquared;
    float fogDensity = 0;
    Color fogColor;                      // also the colour of the sky
    Color screenEffectColor{1, 1, 1, 0}; // covers the whole screen
    float lampLuminance = 0, pointLightLuminance = 0, glowLuminance = 0;
    float rainbowIntensity = 0;
    Color yardDiffuseColor; // for the view through a house's windows
    float yardSnow = 0;     // how much snow lies outside the windows
    E_WEATHER_FX weatherFX = E_WEATHER_FX::None;
    std::vector<WindStyle> windStyles;

    void Read(SettingsLine& line);
    // Weight 0 is `from`, 1 is `to`. If only one of them has fog, the fog keeps its colour while it fades. Weather and
    // wind are those of `to`.
    static EnvironmentSetting Blend(const EnvironmentSetting& from, const EnvironmentSetting& to, float weight);
};
