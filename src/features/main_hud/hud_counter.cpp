#include "features/main_hud/hud_counter.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"

COMPONENT(HUDCounter, Component)

void HUDCounter::Show(bool canAdd) {
    object->SetActive(true);
    add->SetActive(canAdd);
}

void HUDCounter::Follow(int amount, bool progress) {
    if (amount != shown || !progress) shown = UpdateQty(amount, shown, progress, number);
}

double HUDCounter::UpdateQty(double target, double current, bool progress, Ptr<TextLabel> label) {
    double missing = target - current, speed = missing < 10    ? 50
                                               : missing < 100 ? missing / 10 * 50
                                                               : missing / 100 * 500;
    double now = progress ? std::min(current + speed * Time::delta, target) : target;
    if (label) label->text = ToNumberString(now);
    return now;
}
