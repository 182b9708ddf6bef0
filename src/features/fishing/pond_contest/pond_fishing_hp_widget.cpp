/*
 * Turns the fish's strength and the line's tension into bar values, and blinks or fades the
 * overlay on each update.
 */
#include "features/fishing/pond_contest/pond_fishing_hp_widget.h"
#include "engine/object/component_type.h"

COMPONENT(PondFishingHPWidget, PopupBaseType1)

void PondFishingHPWidget::FillHP(float value) {
    hpProgress1->Set(1 - value);
    hpProgress2->Set(1 - value);
}

void PondFishingHPWidget::FillTension(float value) { tensionProgress->Set(value / 100); }

void PondFishingHPWidget::SetFishResist(bool resists) {
    // Restarts the blink only on a change, so repeated calls with the same value don't disturb it.
    if (std::exchange(isResist, resists) != resists) alphaTime = 0;
}

void PondFishingHPWidget::OnUpdateState() {
    constexpr float blinkSpeed = 20, fadeSpeed = 10;
    alphaTime += Time::delta;
    // The blink starts from transparent, as cos(0) is 1, and is opaque after about 0.16 seconds.
    // Once the fish gives up, a full overlay fades within 0.1 seconds.
    if (isResist)
        overlay->color.a = 1 - (std::cos(alphaTime * blinkSpeed) + 1) * 0.5f;
    else
        overlay->color.a = std::max(overlay->color.a - fadeSpeed * Time::delta, 0.f);
}
