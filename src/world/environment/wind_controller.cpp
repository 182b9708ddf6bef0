/*
 * Computes the wind of the frame and hands it to the shaders. ApplyWindStyles starts a calm phase;
 * when a phase ends, Update picks the next one, which only sets currentPreset and blendNow. Later
 * in the same Update, the preset is looked up and blended into `current`, the mixed setting from
 * which the pulse, the tremble and finalWind are computed. A phase change must therefore come
 * before the blend, and the blend before the waves.
 */
#include "world/environment/wind_controller.h"
#include "core/game/game_manager.h"
#include "engine/animation/smoothing.h"
#include "engine/assets/presets.h"
#include "engine/render/shader_values.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "world/cached_scene_objects.h"
#include "world/environment/environment_controller.h"

COMPONENT(WindController, Component, (blendSpeed, windZone, currentPreset, updateNow, ignoreState))

void WindSetting::Read(SettingsLine& line) {
    state = line.name;
    READ_SETTINGS(line, windDirectionRange, noWindDir, windPower, windPulseMagnitude, windPulseFrequency,
        windPulseTremblingMagnitude, windPulseTremblingFrequency, tremblingAmplitude, tremblingFrequency)
}

void ReadField(WindStyle& v, std::string_view s, Loader& l) {
    // The three reads follow the order of the text: [Mild,3,[8,16]] gives Mild, weight 3 and 8 to
    // 16 seconds.
    ReadField(v.preset, Loader::Next(s), l);
    ReadField(v.weight, Loader::Next(s), l);
    ReadField(v.durationRange, Loader::Next(s), l);
}

// Interpolates between two directions, the shorter way round. `part` is from 0 to 1.
static Vec2 DirectionBetween(Vec2 from, Vec2 to, float part) {
    auto heading = [](Vec2 direction) { return MathFunctions::GetTargetAngle(Vec2{}, direction); };
    Vec3 direction = Turned({0, 0, 1}, LerpAngle(heading(from), heading(to), part));
    return {direction.x, direction.z};
}

static Vec2 RandomDirection(const WindSetting& setting) {
    auto [x, y, z, w] = setting.windDirectionRange;
    return DirectionBetween({x, y}, {z, w}, Random::Range(0.f, 1.f));
}

Ptr<WindController> WindController::OfTown() {
    auto environment = GameManager->Scene->EnvironmentController;
    return environment ? environment->Get<WindController>() : nullptr;
}

void WindController::Awake() { presets = ReadPresets<WindSetting>("Wind"); }

// Returns null if no preset has this name; Update then leaves the wind as it is. The pointer
// refers into `presets`, so it doesn't outlive a change to that list.
const WindSetting* WindController::GetWindSetting(WindPresets preset) const {
    auto found = std::ranges::find(presets, Name(preset), &WindSetting::state);
    return found == presets.end() ? nullptr : &*found;
}

// ---- spells

void WindController::ApplyWindStyles(std::vector<WindStyle> newStyles) {
    styles = std::move(newStyles);
    BeginCalmPhase();
}

void WindController::BeginCalmPhase() {
    constexpr Vec2 usualDuration{60, 120};
    auto calm = std::ranges::find(styles, WindPresets::Calm, &WindStyle::preset);
    BeginPhase(WindPresets::Calm, calm == styles.end() ? usualDuration : calm->durationRange);
}

void WindController::BeginPhase(WindPresets preset, Vec2 durationRange) {
    phaseEndsAt = Time::now + Random::Range(durationRange.x, durationRange.y);
    currentPreset = preset;
    blendNow = true;
}

// A gust is followed by calm, and calm by a gust drawn by weight. With Mild at 3 and Wild at 1, a
// draw of 3.5 isn't below 3, so 3 is subtracted, and the remaining 0.5 falls to Wild. If the
// weights add up to 0, the calm goes on with a new duration.
void WindController::BeginNextPhase() {
    if (currentPreset != WindPresets::Calm) return BeginCalmPhase();
    auto weightOf = [](const WindStyle& style) { return style.preset == WindPresets::Calm ? 0 : style.weight; };
    float total = 0;
    for (auto& style : styles) total += weightOf(style);
    float drawn = Random::Range(0.f, total);
    for (auto& style : styles) {
        if (drawn < weightOf(style)) return BeginPhase(style.preset, style.durationRange);
        drawn -= weightOf(style);
    }
    BeginCalmPhase();
}

// ---- blends

void WindController::ApplySetting(const WindSetting& setting) {
    // This also clears blendNow, so an immediate change wins over a blend that was requested for
    // the same frame.
    StopBlending();
    if (!setting.noWindDir) windDirection = RandomDirection(setting);
    current = setting;
}

void WindController::ApplyBlendSetting(const WindSetting& setting) {
    // Starts from `current` rather than from a preset, so a blend that interrupts another one goes
    // on from the values reached so far.
    blend = Blend{current, setting, windDirection, setting.noWindDir ? windDirection : RandomDirection(setting)};
    BlendSetting();
}

void WindController::StopBlending() {
    blend.reset();
    blendNow = false;
}

void WindController::BlendSetting() {
    const WindSetting &source = blend->source, &target = blend->target;
    // At the default blendSpeed of 0.25, a blend takes 4 seconds.
    const float progress = blend->progress = std::min(blend->progress + Time::delta * blendSpeed, 1.f);
    windDirection = DirectionBetween(blend->sourceDir, blend->targetDir, progress);
    using S = WindSetting;
    for (auto value : {&S::windPower, &S::windPulseMagnitude, &S::windPulseTremblingMagnitude, &S::tremblingAmplitude,
             &S::tremblingFrequency})
        current.*value = SmoothStep(source.*value, target.*value, progress);

    // Frequencies can't be blended. They change while their pulse is weakest.
    auto switchFrequency = [&](float S::* frequency, float S::* magnitude) {
        // The waves are sines of time * frequency, so a new frequency makes them jump: at 100
        // seconds, going from 0.1 to 0.2 moves the phase from 10 to 20 radians. If the magnitude
        // grows, the switch comes at the first step, otherwise at the last one.
        bool switched = progress >= 1 || target.*magnitude > source.*magnitude;
        current.*frequency = switched ? target.*frequency : source.*frequency;
    };
    switchFrequency(&S::windPulseFrequency, &S::windPulseMagnitude);
    switchFrequency(&S::windPulseTremblingFrequency, &S::windPulseTremblingMagnitude);
    // `source` and `target` refer into `blend`, so it may be reset only after their last use.
    if (progress >= 1) blend.reset();
}

// ---- the frame

void WindController::Update() {
    constexpr float deepestTrembling = -0.3f, weakest = 0.001f;
    if (!ignoreState && phaseEndsAt && Time::now > *phaseEndsAt) BeginNextPhase();
    if (std::exchange(updateNow, false))
        if (auto* setting = GetWindSetting(currentPreset)) ApplySetting(*setting);
    if (std::exchange(blendNow, false)) {
        if (auto* setting = GetWindSetting(currentPreset)) ApplyBlendSetting(*setting);
    } else if (blend) {
        BlendSetting();
    }

    auto wave = [](float frequency) { return float(std::sin(Time::now * frequency)); };
    float pulse = wave(current.windPulseFrequency) * current.windPulseMagnitude;
    // Trembles only while the pulse is positive. With the default setting, the crest of the pulse
    // gives 0.1 + 0.1 plus or minus 0.005. In the trough, 0.1 - 0.1 leaves 0, which is raised to
    // 0.001 so that the wind keeps its direction.
    float trembling =
        std::max(pulse, 0.f) * wave(current.windPulseTremblingFrequency) * current.windPulseTremblingMagnitude;
    float strength = std::max(current.windPower + pulse + std::max(trembling, deepestTrembling), weakest);
    Vec2 direction = windZone ? Vec2{windZone->Forward().x, windZone->Forward().z} : windDirection;
    finalWind = Normalized(direction) * strength;
    SetShaderParams();
}

void WindController::SetShaderParams() const {
    GlobalValues->SetFloat("_WindPower", current.windPower);
    // The second component is the wind along z, not its height.
    GlobalValues->SetVector("_WindSpeed", {finalWind.x, finalWind.y, 0, 0});
    GlobalValues->SetFloat("_TremblingAmplitude", current.tremblingAmplitude);
    GlobalValues->SetFloat("_TremblingFrequency", current.tremblingFrequency);
}
