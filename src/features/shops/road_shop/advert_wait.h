#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/labels/t_timer.h"

// The time until the stall may advertise again, with a button that ends it for crystals, as in the piece AdvertWait. It is
// switched on only while there is any.
class AdvertWait final : public Component {
public:
    static bool IsOver(); // the player's stall may advertise now

    // Either runs once at most: when the time has run out, or when the player has paid.
    void Show(Action<> onOver, Action<> onSkipped);
    void OnClickSkip();

private:
    void Skipped();

    Child<TTimer> timer{"Time"};
    Child<TButtonEnabler> skip{"Skip"};
    Action<> onSkipped;
};
