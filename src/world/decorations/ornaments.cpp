/*
 * Animates clock hands, propellers, pulsing colours and things that turn with the wind. Angles and
 * colours are computed afresh from the time or the wind, not added to the last ones, so a part
 * that was out of sight continues at the right pose. The clock is the only one that doesn't check
 * whether it is visible.
 */
#include "world/decorations/ornaments.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"
#include "engine/time/local_clock.h"
#include "foundation/math/math_functions.h"
#include "foundation/time/time_util.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "world/environment/wind_controller.h"

COMPONENT(Clock, Component, (hourHand, minuteHand, secondHand, townClock))
COMPONENT(Propeller, Component)
COMPONENT(HotAirBalloonCoin, Component, (from, to))
COMPONENT(TraitWindBlowable, Component, (alignDirection))

void Clock::Update() {
    timer += Time::delta;
    if (timer < 1) return;
    // Keeps the remainder, so that the ticks don't drift: a timer of 1.02 goes on from 0.02.
    timer -= 1;
    ShowTime();
}

void Clock::ShowTime() const {
    auto town = DataManager::Instance().Town;
    if (townClock && !town) return;
    auto zone = townClock ? town->TimeZone : std::nullopt;
    auto time = Calendar::Of(LocalClock::Now() + zone.value_or(LocalClock::UtcOffset()));
    // The hour hand creeps along with the minutes. At 3:30 it stands at 3 * 30 + 30 / 2 = 105
    // degrees.
    if (hourHand) hourHand->SetAngles({0, 0, float(time.hour) * 30 + float(time.minute) / 2});
    if (minuteHand) minuteHand->SetAngles({0, 0, float(time.minute) * 6 + float(time.second) / 10});
    if (secondHand) secondHand->SetAngles({0, 0, float(time.second) * 6});
}

void Propeller::Update() {
    constexpr float degreesEachWay = 540;
    // This is one and a half turns to either side, and a full cycle takes 6 pi, or about 19
    // seconds.
    if (sight.WasVisible(*object)) object->SetAngles({0, 0, float(std::sin(Time::now / 3)) * degreesEachWay});
}

void HotAirBalloonCoin::Update() {
    if (!sight.WasVisible(*object)) return;
    float pulse = float(std::sin(Time::now * 5) + 1) / 2;
    Get<Renderer>()->OwnMaterial()->SetColor(Material::MainColor, Lerp(from, to, pulse));
}

void TraitWindBlowable::Update() {
    if (!sight.WasVisible(*object) || !GameManager->IsTownActive()) return;
    auto wind = WindController::OfTown();
    if (!wind) return;
    constexpr float turnOfSide[] = {0, 180, -90, 90}; // indexed by Direction
    float heading = MathFunctions::GetTargetAngle(Vec2(), wind->WindDirection());
    object->SetWorldAngles({0, heading + turnOfSide[size_t(alignDirection)], 0});
}
