#include "jobs/events/event_schedule_jobs.h"
#include "features/main_hud/main_hud_widget.h"
#include "state/events/avatar_event_data.h"

namespace Jobs {
void UpdateEventDataAndUI() { // TODO arm the timer again, and tell the screen of the events
    AvatarEventData::UpdateData();
    MainHUDWidget::SetDirtyNewIcon();
}
}
