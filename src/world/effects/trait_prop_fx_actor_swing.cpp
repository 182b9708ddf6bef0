/*
 * Swings a seat like a pendulum, in a routine that outlives `Stop`. `Stop` only clears `playing`;
 * `Swing` then follows the curve until the seat reaches the middle, and notifies the other effects
 * there. A `Play` before that sets the flag again, and the same routine carries on.
 */
#include "world/effects/trait_prop_fx_actor_swing.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_sit.h"
#include "world/decorations/pendulum.h"
#include <algorithm>

COMPONENT(TraitPropFXActorSwing, TraitPropFX, (actionPoint, swingPart, l, maxAngle))

void TraitPropFXActorSwing::Play() {
    if (playing || !On()) return;
    TraitPropFX::Play();
    playing = true;
    StartUnlessRunning(swinging, Swing());
}

void TraitPropFXActorSwing::Reset() {
    playing = false;
    // Ends `Swing` before its last line, so no OnPropFXStop is sent.
    StopAllRoutines();
    if (swingPart) swingPart->rotation = {};
}

float TraitPropFXActorSwing::GetSwingAngle(float time) const {
    return maxAngle * std::sin(Pendulum::Frequency(l) * time) * Pendulum::SwingSign(*swingPart);
}

float TraitPropFXActorSwing::GetSwingAngleClamp0(float time, float prevAngle) const {
    float angle = GetSwingAngle(time);
    // A product of 0 or less means the seat has reached or crossed the middle: going from 12 to -3
    // gives -36, so the result is 0.
    return angle * prevAngle > 0 ? angle : 0;
}

Routine TraitPropFXActorSwing::Swing() {
    float time = 0, angle = 0;
    float pace = 0; // rises to 1 over the first second
    while (playing || angle != 0) {
        angle = playing ? GetSwingAngle(time) : GetSwingAngleClamp0(time, angle);
        swingPart->SetAngles({angle, 0, 0});
        YIELD();
        // The swing's own time starts slowly: with frames of 0.1 seconds, it advances by 0.01,
        // 0.02, 0.03 and so on.
        pace = std::min(pace + Time::delta, 1.f);
        time += Time::delta * pace;
    }
    TraitPropFX::Stop();
}
