#pragma once
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "world/environment/environment_setting.h"
#include <optional>

// Controls the time of day and the weather. Both run in cycles from the moment the town was founded, by the device's
// clock. The scene's EnvironmentController shows the resulting state. In the NPC's town, it is always a clear day. For
// players at low levels, it is also always a clear day, unless the town's owner has chosen permanent night.
class SkyManager final : public ManagerBase<SkyManager>, public IUpdatable {
public:
    static constexpr float VARIATION_TIME = 20; // seconds for a change that the player can watch
    enum DayNight { NIGHT_TIME = 0, DAY_TIME = 1 };

    void Awake() override;
    void Update() override;

    void UpdateSky();    // called after a scene change; takes effect immediately
    void SetDayNNight(); // like UpdateSky(), but changes the sky gradually
    void UpdateSky(Blueprint::TownWeatherType weather, DayNight dayNight, float variationTime);
    void ChangeSky(E_SKY_STATE state, float variationTime); // 0: applies the state immediately, even if it is unchanged
    // Replaces the weather and time of day outdoors in the player's own town. None: the normal sky returns.
    void SetEventSky(E_SKY_STATE state, float variationTime);

    E_SKY_STATE GetCurrentSkyState() const { return skyState; }
    Blueprint::TownWeatherType GetWeather() const; // what the controller is showing; the same holds for IsNight
    bool IsNight() const;

    // The phase of a cycle at a given time after the town was founded. The moment between two phases belongs to the
    // first.
    template<class Key> struct Phase {
        Key key;
        double minutesLeft; // not rounded, so that all players in a town see the same sky
    };
    static Phase<int> GetWeatherKey(TimeSpan diffTime); // the key is a row number of the Weather table
    static Phase<DayNight> GetDaynNightKey(TimeSpan diffTime);

    void ShowRoseRain(int ticketCount); // ticketCount is the number of roses
    void HideRoseRain();

private:
    struct Blend {
        E_SKY_STATE from;
        float seconds;
        std::optional<double> beganAt;
    };
    void WeatherCheck(float variationTime);
    void StepBlend();

    E_SKY_STATE skyState = E_SKY_STATE::None, eventSky = E_SKY_STATE::None;
    std::optional<Blend> blend;
    DateTime nextSkyStateCheckTime;
};
