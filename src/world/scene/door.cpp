/*
 * OpenTheDoor runs one routine that opens the door, reports to the caller and shuts it. A new call
 * stops that routine, and a handler that is still waiting is replaced.
 */
#include "world/scene/door.h"
#include "engine/object/component_type.h"

COMPONENT(Door, Component)

void Door::OpenTheDoor(Action<> openedHandler) {
    onOpened = std::move(openedHandler);
    StopAllRoutines();
    StartRoutine(OpenAndShut());
}

Routine Door::OpenAndShut() {
    constexpr float delay = 0.5f, openFor = 1.5f, wideOpen = -90;
    YIELD(WaitForSeconds(delay));
    const double began = Time::now;
    YIELD(Swing(0, wideOpen));
    // The swing counts towards the 1.5 seconds: it takes about 90 / 200 = 0.45, so about 1.05
    // remain.
    YIELD(WaitForSeconds(std::max(openFor - float(Time::now - began), 0.f)));
    if (auto handler = std::exchange(onOpened, nullptr)) handler();
    YIELD(Swing(wideOpen, 0));
}

Routine Door::Swing(float from, float to) {
    constexpr float degreesPerSecond = 200;
    for (float part = 0; part < 1;) {
        YIELD();
        part = std::min(part + degreesPerSecond * Time::delta / std::abs(to - from), 1.f);
        object->SetAngles({0, std::lerp(from, to, part), 0});
    }
}
