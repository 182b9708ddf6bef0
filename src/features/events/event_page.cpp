#include "features/events/event_page.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "features/events/attendance/login_event_widget.h"
#include "ui/framework/widget_manager.h"

// In the name of the screen, so that the wait ends with it, as after a refusal.
void EventPage::WaitForAnswer() { WidgetManager::Instance().ShowUIWait(LoginEventWidget::Id); }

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
