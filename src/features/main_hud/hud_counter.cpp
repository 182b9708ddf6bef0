#include "features/main_hud/hud_counter.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"

COMPONENT(HUDCounter, Component)

void HUDCounter::ShowAmount(int amount, bool progress) {
    if (amount != shown || !progress) shown = UpdateQty(amount, shown, progress, number);
}

// Returns how much to add per second. The larger the remaining difference, the faster the counter runs.
static double CountingSpeed(double missing) {
    constexpr double Slowest = 50, TimesWhatIsMissing = 5;
    return std::max(Slowest, missing * TimesWhatIsMissing);
}

double HUDCounter::UpdateQty(double target, double current, bool progress, Ptr<TextLabel> label) {
    double now = progress ? std::min(current + CountingSpeed(target - current) * Time::delta, target) : target;
    label->text = ToNumberString(now);
    return now;
}
