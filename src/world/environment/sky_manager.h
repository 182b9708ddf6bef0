#pragma once
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "world/environment/environment_setting.h"
#include <optional>

// Day, night and weather. Both run in cycles from the moment the town was founded, by the device's clock; the state
// that they give is handed to the scene's EnvironmentController. New players and the NPC's town always have a clear day.
class SkyManager final : public ManagerBase<SkyManager>, public IUpdatable {
public:
    static constexpr float VARIATION_TIME = 20; // seconds that a change takes while the player looks on
    enum DayNight { NIGHT_TIME = 0, DAY_TIME = 1 };

    void Awake() override;
    void Update() override;

    void UpdateSky();    // at once, after a change of scene
    void SetDayNNight(); // the town's owner has chosen another time of day
    void UpdateSky(Blueprint::TownWeatherType weather, DayNight dayNight, float variationTime);
    void ChangeSky(E_SKY_STATE state, float variationTime); // 0: at once, also when it is the current one

    E_SKY_STATE GetCurrentSkyState() const { return skyState; }
    Blueprint::TownWeatherType GetWeather() const; // these two as the controller shows them
    bool IsNight() const;

    // Where a cycle stands, so long after the founding. A moment on a border belongs to what ends there.
    template<class Key> struct Phase {
        Key key;
        double minutesLeft; // not rounded: players side by side see the same sky
    };
    static Phase<int> GetWeatherKey(TimeSpan diffTime); // a row of the table Weather
    static Phase<DayNight> GetDaynNightKey(TimeSpan diffTime);

    void ShowRoseRain(int ticketCount); // for so many roses
    void HideRoseRain();

private:
    struct Blend {
        E_SKY_STATE from;
        float seconds;
        std::optional<double> beganAt;
    };
    void WeatherCheck(float variationTime);
    void StepBlend();

    E_SKY_STATE skyState = E_SKY_STATE::None;
    std::optional<Blend> blend;
    DateTime nextSkyStateCheckTime;
};
