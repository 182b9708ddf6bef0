#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include <array>

class ParticleSystem;

NAMED_ENUM(E_WEATHER_FX, None, ClearMorning, ClearDay, ClearNight, RainyMorning, RainyDay, RainyNight, SnowyMorning,
    SnowyDay, SnowyNight, SakuraMorning, SakuraDay, SakuraNight)

// The weather in front of the camera: sparkles by day and by night, rain, snow or petals. The player or the quality
// setting can turn it off.
class WeatherFXController final : public Component {
public:
    static constexpr float MinEmitterEmission = 35, MaxEmitterEmission = 50; // particles per second, at full strength
    static constexpr int MaxPSParticles = 1000;                              // for the rain

    void FindEffectsIn(Ptr<SceneObject> fxParent); // expects an "FX_Weather" object and stops all its effects

    void ApplyWeather(E_WEATHER_FX fx); // None also removes existing particles
    // Fades from one effect to the other, unless they are the same. The weight goes from 0 to 1.
    void BlendWeather(E_WEATHER_FX from, E_WEATHER_FX to, float weight);
    void ClearFX();

private:
    enum Effect { Day, Night, Rain, Snow, Sakura, NoEffect };
    static Effect EffectOf(E_WEATHER_FX fx);
    void SetEmission(Effect effect, float strength); // strength 0: the effect emits nothing

    std::array<Ptr<ParticleSystem>, NoEffect> effects;
};
