/*
 * Counts down to a due time by shifting the textures of six digits. A single routine works out the
 * time left from the server's clock on each pass, so inexact waits don't add up.
 */
#include "world/effects/wall_timer.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "engine/render/renderer.h"

COMPONENT(WallTimer, Component, (hour1, hour0, min1, min0, sec1, sec0))

void WallTimer::StartTimer(DateTime dueTime) {
    StopAllRoutines();
    StartRoutine(UpdateEverySec(dueTime));
}

Routine WallTimer::UpdateEverySec(DateTime dueTime) {
    while (ServerClock->Now() <= dueTime) {
        auto left = int64_t((dueTime - ServerClock->Now()).Seconds());
        // With 90061 seconds left, a day and 1:01:01, this shows 01:01:01.
        UpdateDigits(int(left / 3600 % 24), int(left / 60 % 60), int(left % 60));
        YIELD(WaitForSeconds(1));
    }
    // Reached at once if the due time has already passed.
    UpdateDigits(0, 0, 0);
}

static void ShowDigits(Renderer& tens, Renderer& ones, int number) {
    // For 47, the tens are shifted by 0.4 and the ones by 0.7.
    tens.OwnMaterial()->SetTextureOffset(Material::MainTexture, {float(number / 10) / 10, 0});
    ones.OwnMaterial()->SetTextureOffset(Material::MainTexture, {float(number % 10) / 10, 0});
}

void WallTimer::UpdateDigits(int hour, int min, int sec) const {
    ShowDigits(*hour1, *hour0, hour);
    ShowDigits(*min1, *min0, min);
    ShowDigits(*sec1, *sec0, sec);
}
