/*
 * Keeps the next maintenance and the current notice in the game session and shows them at the
 * right server time. Notifications push jobs that apply their changes in order, and each change
 * first updates the session and then acts on it. Timers aren't cancelled when something changes.
 * Instead, each one captures the object it was set for and does nothing if the session holds a
 * different one when it fires.
 */
#include "jobs/session/notice_jobs.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "jobs/changes/town_notice.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/news_lines.h"

static constexpr char noticeWidget[] = "Notice Widget";

static GameSessionData& Session() { return *DataManager::Instance().GameSession; }

Routine Jobs::ApplyMaintenanceChange(List<Ref<Orvo::MaintenanceChangeBase>> changes) {
    for (auto& change : changes) {
        if (change->MaintenanceChangeAdd) {
            // Stored first, because ApplyMaintenance reads it from the session. Replacing it also
            // silences the timers of the previous maintenance.
            Session().Maintenance = change->MaintenanceChangeAdd->NewMaintenance;
            JobHelper::Run(ApplyMaintenance());
        } else if (change->MaintenanceChangeRemove)
            Session().Maintenance = nullptr;
    }
    co_return;
}

Routine Jobs::ApplyMaintenance() {
    auto maintenance = Session().Maintenance;
    if (!maintenance) co_return;
    DateTime now = ServerClock->Now();
    // For a maintenance that closes the servers at 12:00:00, the warning is due at 11:55:00 and
    // the end at 11:59:50. A player who arrives at 11:57 gets no warning, only the end.
    DateTime warning = maintenance->CloseAt + Minutes(-5), end = maintenance->CloseAt + Seconds(-10);
    auto& timers = TimerManager::Instance();
    // Nothing is shown if the maintenance has been replaced or cancelled in the meantime.
    if (warning >= now)
        timers.RunAt(warning, Action<>([maintenance] {
            if (Session().Maintenance == maintenance)
                WidgetManager::Instance().SysMessagePopup(
                    MessageType::Maintenence, StringUtil::GetUIString("Alert_Maintenance_Noti", "5"));
        }));
    // If the end has already passed, as at 11:59:55 in a maintenance at 12:00:00, the popup is due
    // at once.
    timers.RunAt(std::max(end, now), Action<>([maintenance] {
        if (Session().Maintenance == maintenance)
            WidgetManager::Instance().SysMessagePopup(MessageType::Maintenence,
                StringUtil::GetUIString("Alert_Maintenance"), [] { GameManager->Quit(); }, nullptr, {.autoClose = 10});
    }));
}

static bool IsForThisClient(const Orvo::RealTimeNotice& notice) {
    // NoticeType is a set of bits, and each bit that is set adds a condition.
    auto limits = [&](Orvo::NoticeType bit) { return (int(notice.NoticeType) & int(bit)) != 0; };
    int revision = 0;
    if (!Parse(GameConfig::Version->Revision, revision)) return false;
    // Both bounds are inclusive: a range from 100 to 120 accepts 100 and 120 but not 121. Revision
    // 0 is outside every range.
    if (limits(Orvo::NoticeType::ClientRevision) &&
        (revision == 0 || revision < notice.ClientRevisionMin || revision > notice.ClientRevisionMax))
        return false;
    return !limits(Orvo::NoticeType::Os) || notice.Os == Orvo::OsType::Android;
}

void Jobs::SetRealTimeNoticeData(Ref<Orvo::RealTimeNotice> notice) {
    // Storing null also drops the notice that was there before.
    Session().RealTimeNotice = notice && IsForThisClient(*notice) ? notice : nullptr;
}

// Works on the stored notice, so SetRealTimeNoticeData has to run first. No notice is treated like
// one that has ended: the widget is hidden.
void Jobs::ApplyRealTimeNotice() {
    auto notice = Session().RealTimeNotice;
    DateTime now = ServerClock->Now();
    auto show = [notice] {
        if (Session().RealTimeNotice == notice) Screens::ShowNoticeWidget(); // unless a newer notice has replaced it
    };
    if (!notice || notice->EndAt <= now || notice->StartAt == now)
        WidgetManager::Instance().Hide(noticeWidget);
    else if (notice->StartAt < now)
        show();
    else
        TimerManager::Instance().RunAt(notice->StartAt, Action<>(show));
}

Routine Jobs::ApplyRealTimeNoticeChanges(List<Ref<Orvo::RealTimeNoticeChangeBase>> changes) {
    for (auto& change : changes) {
        if (change->RealTimeNoticeChangeAdd && change->RealTimeNoticeChangeAdd->NewRealTimeNotice) {
            SetRealTimeNoticeData(change->RealTimeNoticeChangeAdd->NewRealTimeNotice);
            ApplyRealTimeNotice();
        } else if (change->RealTimeNoticeChangeRemove) {
            // Hiding the widget alone wouldn't be enough, because a timer for a notice that hasn't
            // started could still show it. With null in the session, that timer finds no match.
            Session().RealTimeNotice = nullptr;
            WidgetManager::Instance().Hide(noticeWidget);
        }
    }
    co_return;
}

namespace Jobs {
NOTICE(MaintenanceChangeNoti) { JobHelper::PushIf(noti->MaintenanceChangeList, ApplyMaintenanceChange); }

NOTICE(RealTimeNoticeChangeNoti) { // also applied while no town is loaded
    if (noti->RealTimeNoticeChangeList) JobHelper::Push(ApplyRealTimeNoticeChanges(noti->RealTimeNoticeChangeList));
}
}
