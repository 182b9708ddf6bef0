/*
 * Works out which sky state fits the town's age and the player's place, then passes it to the
 * scene's EnvironmentController at once or as a blend. Update steps a running blend and calls
 * WeatherCheck when a weather or daytime phase has ended. WeatherCheck turns the age into a
 * weather row and a time of day, UpdateSky picks the state, and ChangeSky records it in skyState
 * and prepares the blend. GetWeather and IsNight read the controller instead of skyState.
 */
#include "world/environment/sky_manager.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/time/local_clock.h"
#include "protocol/constant.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/environment/environment_controller.h"
#include "world/interiors/indoor_beauty_shop.h"
#include <limits>

static constexpr int StatesOfOnePlace = 8, LastLevelOfClearDays = 10;

static Ptr<EnvironmentController> EnvironmentWithDynamicSky() {
    auto controller = GameManager->Scene->EnvironmentController;
    return controller && controller->dynamicSkyEnabled ? controller : nullptr;
}

static bool HasWeather(E_SKY_STATE state) {
    return state >= E_SKY_STATE::Indoor_ClearDay && state <= E_SKY_STATE::WizardHouse_SakuraNight;
}

static E_SKY_STATE ShownSkyState() {
    auto controller = GameManager->Scene->EnvironmentController;
    return controller ? controller->CurrentPreset() : E_SKY_STATE::None;
}

void SkyManager::Awake() {
    skyState = E_SKY_STATE::None;
    blend.reset();
    nextSkyStateCheckTime = {};
}

void SkyManager::Update() {
    bool townSleeps = !GameManager->IsTownActive() || GameManager->CurrentScene == SceneType::TownIdle;
    if (!EnvironmentWithDynamicSky() || (GameManager->IsTownScene() && townSleeps)) return;
    if (blend) StepBlend();
    if (LocalClock::Now() >= nextSkyStateCheckTime) WeatherCheck(VARIATION_TIME);
}

void SkyManager::UpdateSky() {
    if (GameManager->IsTownActive()) WeatherCheck(0);
}

void SkyManager::SetDayNNight() { WeatherCheck(VARIATION_TIME); }

void SkyManager::SetEventSky(E_SKY_STATE state, float variationTime) {
    eventSky = state;
    if (GameManager->IsTownActive()) WeatherCheck(variationTime);
}

// ---- the cycles

static double LengthInMinutes(Blueprint::ConstantType constant) {
    return std::max(BlueprintStorage::GetConstantInt(constant), 1);
}

// With a period of 30 minutes and 4 rows, the cycle takes 150 minutes. At minute 100, 100 / 30
// rounds up to 4: row 4, with 20 minutes left. Minute 130 gives 5, which is capped to row 4, again
// with 20 minutes left.
SkyManager::Phase<int> SkyManager::GetWeatherKey(TimeSpan diffTime) {
    const double period = LengthInMinutes(Blueprint::ConstantType::WeatherUpdateCoolTimeMinute);
    const int rows = std::max(int(Table<Blueprint::Weather>().size()), 1);
    double minutes = std::fmod(diffTime.Seconds() / 60, period * (rows + 1)); // the last row lasts for two periods
    int number = std::max(int(std::ceil(minutes / period)), 1);
    return {std::min(number, rows), number * period - minutes};
}

SkyManager::Phase<SkyManager::DayNight> SkyManager::GetDaynNightKey(TimeSpan diffTime) {
    // Infinity loses the std::min in WeatherCheck, so with a fixed time of day the weather alone
    // sets the next check.
    constexpr double endless = std::numeric_limits<double>::infinity();
    auto chosen = DataManager::Instance().Town->TownDayNightState;
    if (chosen == Orvo::TownDayNightState::NightAlways) return {NIGHT_TIME, endless};
    if (chosen == Orvo::TownDayNightState::DayAlways) return {DAY_TIME, endless};

    const double day = LengthInMinutes(Blueprint::ConstantType::DayCoolTimeMinute);
    const double cycle = day + LengthInMinutes(Blueprint::ConstantType::NightCoolTimeMinute);
    double minutes = diffTime.Seconds() / 60;
    // Removes the whole cycles but keeps an exact multiple as the end of a night. With 60 minutes
    // of day and 30 of night, minute 200 becomes 20: day, with 40 minutes left. Minute 90 stays
    // 90: night, with 0 left.
    minutes -= cycle * std::max(std::ceil(minutes / cycle) - 1, 0.);
    if (minutes <= day) return {DAY_TIME, day - minutes};
    return {NIGHT_TIME, cycle - minutes};
}

void SkyManager::WeatherCheck(float variationTime) {
    auto town = DataManager::Instance().Town;
    if (!town) return;
    const DateTime now = LocalClock::Now();
    // If the device's clock is behind the founding time, the age counts as 0 instead of going
    // negative.
    const TimeSpan age = std::max(now - town->TownCreatedAt, TimeSpan());
    auto weather = GetWeatherKey(age);
    auto time = GetDaynNightKey(age);
    nextSkyStateCheckTime = now + Minutes(std::min(weather.minutesLeft, time.minutesLeft));

    auto row = Row<Blueprint::Weather>(weather.key);
    if (!row) row = Row<Blueprint::Weather>(1);
    UpdateSky(row ? row->WeatherEffet : Blueprint::TownWeatherType::Clear, time.key, variationTime);
}

// ---- states

static bool IsSkyAlwaysClear() {
    auto& data = DataManager::Instance();
    bool alwaysNight = data.Town->TownDayNightState == Orvo::TownDayNightState::NightAlways;
    return data.Town->IsNpcTown() || (data.MyAvatar->Level <= LastLevelOfClearDays && !alwaysNight);
}

// The early returns set the rank: an event sky comes before the permanently clear sky, and both
// come before the cycles.
void SkyManager::UpdateSky(Blueprint::TownWeatherType weather, DayNight dayNight, float variationTime) {
    using enum E_SKY_STATE;
    auto& data = DataManager::Instance();
    E_SKY_STATE clearDay = data.IsOutdoor() ? Outdoor_ClearDay : Indoor_ClearDay;
    if (eventSky != None && data.IsOutdoor() && data.IsInMyTown()) return ChangeSky(eventSky, variationTime);
    if (IsSkyAlwaysClear()) return ChangeSky(clearDay, variationTime);
    if (clearDay == Indoor_ClearDay && GameManager->Scene->FindInRoom<IndoorBeautyShop>())
        clearDay = WizardHouse_ClearDay;
    bool known = weather >= Blueprint::TownWeatherType::Clear && weather <= Blueprint::TownWeatherType::Sakura;
    // Day and night alternate within a place, so weather 2 at night adds 2 * 2 + 1 = 5 and turns
    // Outdoor_ClearDay (9) into Outdoor_SnowyNight (14). An unknown weather gives the clear day,
    // even at night.
    int fromClearDay = known ? 2 * int(weather) + (dayNight != DAY_TIME) : 0;
    ChangeSky(E_SKY_STATE(int(clearDay) + fromClearDay), variationTime);
}

void SkyManager::ChangeSky(E_SKY_STATE state, float variationTime) {
    // Lets WeatherCheck ask for the same state again without restarting a running blend.
    if (variationTime != 0 && state == skyState) return;
    if (!HasWeather(state) && state != E_SKY_STATE::CameraBooth && state != E_SKY_STATE::SceneAvatar) return;
    // skyState holds the new state from the start of a blend, not from its end. When there was no
    // state before, there is nothing to blend from, so the new one is applied at once.
    E_SKY_STATE before = std::exchange(skyState, state);
    blend.reset();
    if (variationTime != 0 && before != E_SKY_STATE::None)
        blend = Blend{before, variationTime, {}};
    else if (auto controller = EnvironmentWithDynamicSky())
        controller->ApplyEnvironment(state);
}

void SkyManager::StepBlend() {
    // The clock starts at the first step, so time that passes before Update gets here doesn't
    // count. After 5 of 20 seconds, the weight is 0.25.
    if (!blend->beganAt) blend->beganAt = Time::now;
    float weight = std::min(float(Time::now - *blend->beganAt) / blend->seconds, 1.f);
    EnvironmentWithDynamicSky()->BlendEnvironment(blend->from, skyState, weight);
    if (weight < 1) return;
    blend.reset();
    SoundManager::Instance().PlayBgmAndAmbienceSound();
}

Blueprint::TownWeatherType SkyManager::GetWeather() const {
    E_SKY_STATE state = ShownSkyState();
    // Reverses the sum in UpdateSky: state 14 gives 13 % 8 = 5, then 5 / 2 = 2. States without
    // weather give 0.
    return Blueprint::TownWeatherType(HasWeather(state) ? (int(state) - 1) % StatesOfOnePlace / 2 : 0);
}

// Night states have even numbers, but so do None, CameraBooth and SceneAvatar, which HasWeather
// rules out.
bool SkyManager::IsNight() const { return HasWeather(ShownSkyState()) && int(ShownSkyState()) % 2 == 0; }

// ---- roses

static Ptr<SceneObject> RoseRainEffect(bool big) {
    auto camera = GameManager->Scene->MainCamera();
    return camera ? camera->Find(big ? "FX_1000RoseRain" : "FX_RoseRain") : nullptr;
}

void SkyManager::ShowRoseRain(int ticketCount) {
    if (!GameConfig::CurrentSetting->ShowPosyRain ||
        !BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::Rose))
        return;
    bool big = ticketCount >= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PosySpecialCount);
    if (!big && RoseRainEffect(/*big=*/true)->GetInChildren<ParticleSystem>()->IsPlaying()) return;
    // Both effects go off first, so the big and the small rain don't overlap.
    HideRoseRain();
    if (big || ticketCount >= 1) RoseRainEffect(big)->SetActive(true);
}

void SkyManager::HideRoseRain() {
    for (bool big : {false, true})
        if (auto rain = RoseRainEffect(big)) rain->SetActive(false);
}
