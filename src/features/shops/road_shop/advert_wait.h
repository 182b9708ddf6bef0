#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/labels/t_timer.h"

// Shows the time until the stall can advertise again, with a button that skips the wait for crystals. It is only active
// while there is time left.
class AdvertWait final : public Component {
public:
    static bool IsOver(); // the player's stall can advertise now

    // Each handler is called at most once: `onOver` when the time runs out, and `onSkipped` when the player pays.
    void Show(Action<> onOver, Action<> onSkipped);
    void OnClickSkip();

private:
    void OnSkipPaid();

    Child<TTimer> timer{"Time"};
    Child<TButtonEnabler> skip{"Skip"};
    Action<> onSkipped;
};
