/*
 * Keeps a list of reminders and hands it to the hub as notifications. SetAllPush fills the list,
 * SendLocalPush schedules it, and CancelAllLocalPush undoes both. Once a list has been sent,
 * isSendPush blocks the first two until the cancellation, so reminders aren't scheduled twice.
 */
#include "platform/device/local_push_helper.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "foundation/time/time_util.h"
#include "platform/device/push_option.h"
#include "platform/device/reminders.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"

static void SchedulePush(DateTime sendAt, std::string message, int category) {
    // Adding the difference between the clocks keeps the remaining time right even if the phone's
    // clock is wrong. If the server says 12:00 and the phone's local time is 21:03, a reminder for
    // 13:00 is set for 22:03.
    auto local = Calendar::Of(sendAt + (LocalClock::Now() + LocalClock::UtcOffset() - ServerClock->Now()));
    AndroidPushOption option;
    option.setPushTime(local.year, local.month, local.day, local.hour, local.minute);
    option.Content = std::move(message);
    option.Category = category;
    QuillonHubPlugin::SetAndroidLocalPush(option);
}

void LocalPushHelper::SetAllPush() {
    if (isSendPush) return;
    pushDataList.clear();
    bool isWanted = DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_AllPush, true);
    if (isWanted && QuillonHubPlugin::IsPushOnOff()) pushDataList = Reminders::List();
}

void LocalPushHelper::SendLocalPush() {
    // Returning because of missing tables or an empty list leaves isSendPush false, so a later
    // call can still send.
    if (isSendPush || !BlueprintStorage::IsLoaded() || pushDataList.empty()) return;
    TimeSpan shortTerm = Minutes(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LocalPushIgnoreTimeMinute));
    // If the constant is 10, a reminder due in 8 minutes is skipped if it has ignoreShortTerm, and
    // scheduled otherwise. Times in the past fail either test.
    for (auto& push : pushDataList)
        if (push.sendAt > ServerClock->Now() + (push.ignoreShortTerm ? shortTerm : Seconds(5)))
            SchedulePush(push.sendAt, push.pushMsg, push.category);
    isSendPush = true;
}

void LocalPushHelper::SendLocalPushEx() {
    SchedulePush(ServerClock->Now() + Minutes(1), "Push Test!!!!!", /*category=*/1);
}

void LocalPushHelper::CancelAllLocalPush() {
    pushDataList.clear();
    QuillonHubPlugin::CancelAllLocalPush();
    isSendPush = false;
}
