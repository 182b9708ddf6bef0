#pragma once
#include "world/environment/environment_setting.h"

class Light;

// Gives the scene the look of a sky state: sun, ambient light, fog, the brightness of lamps, weather and wind. The
// SkyManager chooses the state. If a state has no preset, nothing changes, and a warning is logged.
class EnvironmentController final : public Component {
public:
    Ptr<Light> light;
    bool dynamicSkyEnabled = false; // true: the SkyManager controls the sky
    bool updateNow = false;         // true: the next frame applies the current state again
    bool keepUpdate = false;        // true: every frame applies the current state again
    std::vector<EnvironmentSetting> presets;

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    const EnvironmentSetting& CurrentSetting() const { return currentSetting; } // what is shown, even during a blend
    E_SKY_STATE CurrentPreset() const { return currentPreset; } // during a blend, the state that it leads to
    const EnvironmentSetting* GetEnvironmentSetting(E_SKY_STATE skyState) const;

    void ApplyEnvironment(E_SKY_STATE skyState);
    void ApplyEnvironment(); // applies the current state again
    // Mixes both states: weight 0 is `fromState`, 1 is `toState`. Weight 0 also starts the wind of `toState`.
    void BlendEnvironment(E_SKY_STATE fromState, E_SKY_STATE toState, float weight);
    void UpdateEnvironment(const EnvironmentSetting& setting, bool skipWeatherFX);
    void UpdateWind(const EnvironmentSetting& setting);
    void ForceUpdate() { ApplyEnvironment(); }

private:
    const EnvironmentSetting* ApplyCurrentPreset(); // null if the current state has no preset
    const EnvironmentSetting* FindPresetOrLog(E_SKY_STATE skyState) const;
    void ApplyLuminance() const;
    void TurnSun();

    EnvironmentSetting currentSetting;
    E_SKY_STATE currentPreset = E_SKY_STATE::None;
};
