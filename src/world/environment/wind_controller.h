#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec4.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include <optional>

class SettingsLine;
struct Loader;

NAMED_ENUM(WindPresets, None, Calm, Mild, Wild, Turbulence)

// One kind of wind, from assets/presets/Wind.txt: a steady part, a slow pulse on top of it, and a tremble on top of the
// pulse.
struct WindSetting {
    std::string state;
    Vec4 windDirectionRange; // two directions on the ground; a random direction between them is used
    bool noWindDir = false;  // keeps the current direction
    float windPower = 0.1f;
    float windPulseMagnitude = 0.1f, windPulseFrequency = 0.1f; // frequencies are in radians per second
    float windPulseTremblingMagnitude = 0.05f, windPulseTremblingFrequency = 2;
    float tremblingAmplitude = 0.5f, tremblingFrequency = 1; // how the shaders make leaves tremble

    void Read(SettingsLine& line);
};

// How often and for how long one kind of wind blows in a certain weather:
//   windStyles=[Calm,0,[20,40]],[Mild,3,[8,16]]
struct WindStyle {
    WindPresets preset = WindPresets::None;
    float weight = 0;   // how likely this wind is, compared to the other gusts
    Vec2 durationRange; // seconds
};
void ReadField(WindStyle& v, std::string_view s, Loader& l);

// Alternates between calm spells and gusts, each blending into the next. Sets the shader values that make plants sway.
class WindController final : public Component {
public:
    std::vector<WindSetting> presets;
    float blendSpeed = 0.25f;  // 1: blends over a second
    Ptr<SceneObject> windZone; // if set, the wind blows in the direction that this object faces
    WindPresets currentPreset = WindPresets::None;
    bool blendNow = false, updateNow = false; // the next frame blends to currentPreset, or applies it immediately
    bool ignoreState = false;                 // true: the current spell of wind never ends

    static Ptr<WindController> OfTown(); // null in scenes without an EnvironmentController

    void Awake() override;
    void Update() override;

    void ApplyWindStyles(std::vector<WindStyle> newStyles); // begins with a calm spell
    Vec2 GetFinalWind() const { return finalWind; }         // the wind in this frame, along x and z
    Vec2 WindDirection() const { return windDirection; }
    const WindSetting* GetWindSetting(WindPresets preset) const;
    void ApplySetting(const WindSetting& setting);
    void ApplyBlendSetting(const WindSetting& setting);
    void StopBlending();

private:
    struct Blend {
        WindSetting source, target;
        Vec2 sourceDir, targetDir;
        float progress = 0;
    };
    void BeginCalmPhase();
    void BeginPhase(WindPresets preset, Vec2 durationRange);
    void BeginNextPhase();
    void BlendSetting();
    void SetShaderParams() const;

    std::vector<WindStyle> styles;
    std::optional<double> phaseEndsAt; // nullopt until ApplyWindStyles is called
    WindSetting current;
    Vec2 windDirection{1, 0}, finalWind;
    std::optional<Blend> blend;
};
