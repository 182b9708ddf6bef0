/*
 * Runs a label's countdown against the server's clock: the timer starts only if the end is still
 * ahead, and an empty remaining time leaves out the surrounding text.
 */
#include "features/events/event_page.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"

void EventPage::CountDown(Ptr<TTimer> timer, DateTime until, const std::string& text) {
    timer->funcStringFormat = [text](double seconds) {
        std::string left = StringUtil::GetStringRemainTime(ServerClock->Now() + Seconds(seconds), /*isOverCheck=*/true);
        return left.empty() ? left : StringUtil::GetUIString(text, left);
    };
    if (until > ServerClock->Now())
        timer->StartTimer(until);
    else
        timer->StopTimer();
}
